namespace Cook.Sounds;

/// <summary>
/// A note: its start and length in seconds, its pitch in hertz and its force, usually around 1. The pitch glides from `Pitch` to
/// `EndPitch`.
/// </summary>
public readonly record struct Note(double Start, double Length, double Pitch, double EndPitch, float Force)
{
    public double PitchAt(double seconds)
    {
        if (Pitch == EndPitch || Length <= 0)
            return Pitch;
        return Pitch * Math.Pow(EndPitch / Pitch, Math.Clamp(seconds / Length, 0, 1));
    }
}
