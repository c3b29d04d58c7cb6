namespace Cook.Sounds.Instruments;

/// <summary>A pure small voice whose pitch glides: birds, and with a fast trill, insects.</summary>
public sealed class Chirp(Settings settings) : Instrument
{
    // Times a second that the voice is interrupted; 0 for never.
    private readonly double _trill = settings.Number("trill", 0, 0, 200);
    private readonly double _warble = settings.Number("warble", 0, 0, 1);
    private readonly double _pace = settings.Number("pace", 25, 1, 200);

    public override double SecondsOf(in Note note) => note.Length;

    public override void Play(in Note note, Span<float> into, Random chance)
    {
        var turn = 0.0;
        for (var i = 0; i < into.Length; i++)
        {
            var time = (double)i / Rate;
            var part = time / note.Length;
            turn += Math.Tau * note.PitchAt(time) * (1 + 0.12 * _warble * Math.Sin(Math.Tau * _pace * time)) / Rate;
            // Quick to come, slower to go.
            var shape = Math.Sin(Math.PI * Math.Pow(Math.Clamp(part, 0, 1), 0.7));
            if (_trill > 0)
                shape *= Math.Pow(0.5 - 0.5 * Math.Cos(Math.Tau * _trill * time), 1.5);
            into[i] = (float)(0.4 * note.Force * shape * (Math.Sin(turn) + 0.06 * Math.Sin(2 * turn)));
        }
    }
}
