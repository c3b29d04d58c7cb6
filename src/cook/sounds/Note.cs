namespace Cook.Sounds;

/// <summary>
/// A note of a part: begin and length in seconds, pitches in hertz, force around 1. The pitch glides when its end differs.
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
