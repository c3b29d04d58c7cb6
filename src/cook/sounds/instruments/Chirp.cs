namespace Cook.Sounds.Instruments;

/// <summary>A pure tone whose pitch glides: birds or, with a fast trill, insects.</summary>
public sealed class Chirp(Settings settings) : Instrument
{
    // How often a second the tone is interrupted; 0 for never.
    private readonly double _trillsPerSecond = settings.Number("trill", 0, 0, 200);
    private readonly double _warbleStrength = settings.Number("warble", 0, 0, 1);
    private readonly double _warblesPerSecond = settings.Number("pace", 25, 1, 200);

    public override double SecondsOf(in Note note) => note.Length;

    public override void Play(in Note note, Span<float> into, Random chance)
    {
        var turn = 0.0;
        for (var i = 0; i < into.Length; i++)
        {
            var time = (double)i / Rate;
            var part = time / note.Length;
            turn += Math.Tau * note.PitchAt(time) * (1 + 0.12 * _warbleStrength * Math.Sin(Math.Tau * _warblesPerSecond * time)) / Rate;
            // The tone swells faster than it fades.
            var shape = Math.Sin(Math.PI * Math.Pow(Math.Clamp(part, 0, 1), 0.7));
            if (_trillsPerSecond > 0)
                shape *= Math.Pow(0.5 - 0.5 * Math.Cos(Math.Tau * _trillsPerSecond * time), 1.5);
            into[i] = (float)(0.4 * note.Force * shape * (Math.Sin(turn) + 0.06 * Math.Sin(2 * turn)));
        }
    }
}
