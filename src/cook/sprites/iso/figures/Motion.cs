namespace Cook.Sprites.Iso;

/// <summary>
/// What a figure does in one picture of a movement. `Frame` is the number of the picture, and `Length` how many the movement has.
/// </summary>
public readonly record struct Motion(string Action, int Frame, int Length)
{
    /// <summary>Returns how many pictures an action has unless a recipe (`*.sprites.xml`) sets their number.</summary>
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

    // How far a step has come, from 0 to 1.
    private float Step => Walks ? Part : 0;

    private bool Walks => Action is "walk" or "charge" || Trudges;

    /// <summary>True for a beaten figure that walks home, without its weapon and with its head bowed.</summary>
    public bool Trudges => Action == "trudge";

    /// <summary>True for a figure that has won. It holds its weapon up, higher in each picture, and a horse rears.</summary>
    public bool Cheers => Action == "salute";

    /// <summary>How far the cheering has come, from 0 to 1: how high a weapon is held, or how far a horse rears.</summary>
    public float Joy => Cheers ? Frame / (Length - 1f) : 0;

    private float Part => Frame / (float)Length;

    /// <summary>How far the movement has come, in radians: a full turn in all, so that flags repeat without a jump.</summary>
    public float Turn => Part * MathF.Tau;

    /// <summary>How far something that hangs loosely, such as a tail, is to one side, from -1 to 1.</summary>
    public float Sway => Walks ? Swing(0.3f) : MathF.Sin(Turn);

    /// <summary>How far a standing horse bows its head, from 0 to 1.</summary>
    public float Nod => Action == "idle" && Frame == 2 ? 1 : 0;

    /// <summary>True for a figure that sits by a fire. In one of the pictures it drinks.</summary>
    public bool Sits => Action == "sit";
    public bool Drinks => Sits && Frame == 4;

    /// <summary>True for a beaten figure on the ground. It lies on its back, its side or its face, depending on the picture.</summary>
    public bool Lies => Action == "fall";
    public bool LiesOnHisFace => Lies && Frame == 2;
    public bool LiesOnHisSide => Lies && Frame == 1;

    /// <summary>How far a leg is ahead, from -1 to 1. The other leg of a pair is half a step behind, with a `phase` of 0.5.</summary>
    public float Swing(float phase = 0) => Walks ? MathF.Sin((Step + phase) * MathF.Tau) : 0;

    /// <summary>How high a foot is lifted on its way forward, from 0 to 1.</summary>
    public float Rise(float phase = 0) => Walks ? MathF.Max(0, MathF.Cos((Step + phase) * MathF.Tau)) : 0;

    /// <summary>How far the body leans to the right, over the leg that it stands on, from -1 to 1.</summary>
    public float Lean => Walks ? MathF.Cos(Step * MathF.Tau) : 0;

    /// <summary>How far the body rises, in the units of `Model`.</summary>
    public float Bob =>
        Action switch
        {
            "walk" or "charge" => MathF.Abs(MathF.Cos(Step * MathF.Tau)) * 1.3f,
            "idle" => 0.3f - 0.3f * MathF.Cos(Turn),
            _ => 0,
        };

    /// <summary>How high a horse's back is in a canter, from 0 to 1. It rises once in each step.</summary>
    public float Canter => Walks ? 0.5f + 0.5f * MathF.Sin((Step + 0.1f) * MathF.Tau) : Bob * 0.35f;

    /// <summary>How far a blow has come, from drawing back (0) to its end (1); -1 when the weapon is at rest.</summary>
    public float Blow =>
        Action switch
        {
            "strike" => Frame / 3f,
            "salute" => 0.3f,
            "charge" => 0.15f,
            _ => -1,
        };
}
