namespace Cook.Sprites.Iso;

/// What a figure does at one picture of its flip-book.
public readonly record struct Motion(string Action, int Frame)
{
    /// How many pictures each action has. Walking and standing repeat without a seam.
    public static int Length(string action) => action switch
    {
        "walk" => 6,
        "strike" => 4,
        "idle" => 2,
        "salute" => 1,
        _ => throw new FormatException($"a figure cannot '{action}'; it can walk, strike, idle and salute"),
    };

    /// The place in the step, from 0 to 1.
    private float Step => Action == "walk" ? Frame / (float)Length(Action) : 0;

    /// -1 to 1: how far a leg is ahead; the other one of a pair is half a step behind.
    public float Swing(float phase = 0) => Action == "walk" ? MathF.Sin((Step + phase) * MathF.Tau) : 0;

    /// 0 to 1: how high a foot is lifted on its way forward.
    public float Rise(float phase = 0) => Action == "walk" ? MathF.Max(0, MathF.Cos((Step + phase) * MathF.Tau)) : 0;

    public float Bob => Action switch { "walk" => MathF.Abs(MathF.Cos(Step * MathF.Tau)) * 0.9f, "idle" => Frame * 0.5f, _ => 0 };

    /// The blow from drawing back (0) to its end (1); a still figure holds its weapon at rest (-1).
    public float Blow => Action switch { "strike" => Frame / 3f, "salute" => 0.3f, _ => -1 };
}
