namespace Cook.Sprites.Iso;

/// <summary>What a figure does at one picture of its flip-book, which has `Length` of them.</summary>
public readonly record struct Motion(string Action, int Frame, int Length)
{
    /// <summary>How many pictures an action has unless the recipe says so. Walking and standing repeat without a seam.</summary>
    public static int UsualLength(string action) =>
        action switch
        {
            "walk" => 8,
            "strike" or "trudge" or "charge" => 4,
            "idle" => 4,
            "sit" => 6,
            "salute" => 3,
            "fall" => 1,
            _ => throw new FormatException($"a figure cannot '{action}'; it can walk, trudge, charge, strike, idle, sit, salute and fall"),
        };

    /// <summary>The place in the step, from 0 to 1.</summary>
    private float Step => Walks ? Part : 0;

    private bool Walks => Action is "walk" or "charge" || Trudges;

    /// <summary>Walks home beaten: without his weapon, and with his head bowed.</summary>
    public bool Trudges => Action == "trudge";

    /// <summary>Has won: he holds his weapon up, higher in each picture, and a horse rears.</summary>
    public bool Cheers => Action == "salute";

    /// <summary>0 to 1: how far a leap for joy has come.</summary>
    public float Joy => Cheers ? Frame / (Length - 1f) : 0;

    private float Part => Frame / (float)Length;

    /// <summary>How far the pictures have come, as an angle in radians: flags and the like end where they begin.</summary>
    public float Turn => Part * MathF.Tau;

    /// <summary>-1 to 1: how far what hangs loosely, such as tails, is to one side.</summary>
    public float Sway => Walks ? Swing(0.3f) : MathF.Sin(Turn);

    /// <summary>0 to 1: how far a horse that stands bows its head.</summary>
    public float Nod => Action == "idle" && Frame == 2 ? 1 : 0;

    /// <summary>On the ground before a fire. Now and then it drinks.</summary>
    public bool Sits => Action == "sit";
    public bool Drinks => Sits && Frame == 4;

    /// <summary>Beaten, on the ground, in a pose for each picture: on his back, on his side or on his face.</summary>
    public bool Lies => Action == "fall";
    public bool LiesOnHisFace => Lies && Frame == 2;
    public bool LiesOnHisSide => Lies && Frame == 1;

    /// <summary>-1 to 1: how far a leg is ahead; the other one of a pair is half a step behind.</summary>
    public float Swing(float phase = 0) => Walks ? MathF.Sin((Step + phase) * MathF.Tau) : 0;

    /// <summary>0 to 1: how high a foot is lifted on its way forward.</summary>
    public float Rise(float phase = 0) => Walks ? MathF.Max(0, MathF.Cos((Step + phase) * MathF.Tau)) : 0;

    /// <summary>-1 to 1: how far to the right the body is, over the leg that stands.</summary>
    public float Lean => Walks ? MathF.Cos(Step * MathF.Tau) : 0;

    public float Bob =>
        Action switch
        {
            "walk" or "charge" => MathF.Abs(MathF.Cos(Step * MathF.Tau)) * 1.3f,
            "idle" => 0.3f - 0.3f * MathF.Cos(Turn),
            _ => 0,
        };

    /// <summary>0 to 1: how high a horse's back is in its canter, once in each step.</summary>
    public float Canter => Walks ? 0.5f + 0.5f * MathF.Sin((Step + 0.1f) * MathF.Tau) : Bob * 0.35f;

    /// <summary>The blow from drawing back (0) to its end (1); a still figure holds its weapon at rest (-1).</summary>
    public float Blow =>
        Action switch
        {
            "strike" => Frame / 3f,
            "salute" => 0.3f,
            "charge" => 0.15f,
            _ => -1,
        };
}
