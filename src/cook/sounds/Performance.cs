using Cook.Sounds.Instruments;

namespace Cook.Sounds;

/// <summary>Plays a score into the samples of both sides.</summary>
public sealed class Performance
{
    // Decoding rounds a little, so that full samples could clip. What happens once leaves room for the music beside it.
    private const double Ceiling = -1.5;
    private const double CeilingOfMoments = -5;

    // What is softer than this at the end is cut away.
    private const float Silence = 0.0004f;

    public float[] Left { get; private set; }
    public float[] Right { get; private set; }

    /// <summary>Both sides are the same.</summary>
    public bool IsMono { get; }

    public double Seconds => (double)Left.Length / Instrument.Rate;

    public Performance(Score score)
    {
        var notes = score
            .Parts.SelectMany(part => part.Notes.Select(note => note.Start + part.Instrument.SecondsOf(note)))
            .DefaultIfEmpty(0.1)
            .Max();
        var length = Samples(Math.Max(notes, score.LoopSeconds) + score.Room);
        (Left, Right) = (new float[length], new float[length]);
        var sent = score.Room > 0 ? new float[length] : [];
        for (var i = 0; i < score.Parts.Count; i++)
            Play(score.Parts[i], new Random(7919 * (i + 1)), sent);
        if (score.Room > 0)
            new Room(score.Room).Answer(sent, Left, Right);
        if (score.LoopSeconds > 0)
            Close(Samples(score.LoopSeconds));
        Level(score.Loudness, score.LoopSeconds > 0 ? Ceiling : CeilingOfMoments);
        if (score.LoopSeconds <= 0)
            Trim();
        IsMono = Left.AsSpan().SequenceEqual(Right);
    }

    /// <summary>The samples as they are stored: one side after the other for each moment.</summary>
    public short[] ToStored()
    {
        var stored = new short[Left.Length * (IsMono ? 1 : 2)];
        for (var i = 0; i < Left.Length; i++)
        {
            if (IsMono)
                stored[i] = Round(Left[i]);
            else
                (stored[2 * i], stored[2 * i + 1]) = (Round(Left[i]), Round(Right[i]));
        }
        return stored;

        static short Round(float sample) => (short)MathF.Round(Math.Clamp(sample, -1, 1) * short.MaxValue);
    }

    private static int Samples(double seconds) => (int)Math.Round(seconds * Instrument.Rate);

    private void Play(Part part, Random chance, float[] sent)
    {
        // Equal power, so that the middle is as loud as the sides.
        var turn = (part.Pan + 1) * MathF.PI / 4;
        var (toLeft, toRight) = (part.Gain * MathF.Cos(turn) * MathF.Sqrt(2), part.Gain * MathF.Sin(turn) * MathF.Sqrt(2));
        if (part.Pan == 0)
            toRight = toLeft;
        var buffer = Array.Empty<float>();
        foreach (var note in part.Notes)
        {
            var start = Samples(note.Start);
            var length = Math.Min(Samples(part.Instrument.SecondsOf(note)), Left.Length - start);
            if (buffer.Length < length)
                buffer = new float[length];
            var samples = buffer.AsSpan(0, length);
            samples.Clear();
            part.Instrument.Play(note, samples, chance);
            for (var i = 0; i < length; i++)
            {
                Left[start + i] += samples[i] * toLeft;
                Right[start + i] += samples[i] * toRight;
            }
            if (sent.Length == 0)
                continue;
            for (var i = 0; i < length; i++)
                sent[start + i] += samples[i] * part.Gain * part.Room;
        }
    }

    // What rings beyond the end sounds at the start of the next round.
    private void Close(int length)
    {
        Left = Folded(Left);
        Right = Folded(Right);

        float[] Folded(float[] side)
        {
            for (var i = length; i < side.Length; i++)
                side[i % length] += side[i];
            return side[..length];
        }
    }

    private void Level(double loudness, double most)
    {
        var peak = Loudness.Peak(Left, Right);
        if (peak <= 0)
            return;
        var gain = Loudness.Ratio(loudness - Loudness.Loudest(Left, Right));
        var ceiling = Loudness.Ratio(most);
        // A few hard beats must not make everything else soft; beyond twice the room for them the whole sound gives way.
        gain = Math.Min(gain, 2 * ceiling / peak);
        foreach (var side in (float[][])[Left, Right])
            for (var i = 0; i < side.Length; i++)
                side[i] = Rounded((float)(side[i] * gain), (float)ceiling);
    }

    // Straight up to half of the ceiling, then ever flatter.
    private static float Rounded(float sample, float ceiling)
    {
        var half = ceiling / 2;
        var over = Math.Abs(sample) - half;
        return over <= 0 ? sample : MathF.CopySign(half + half * MathF.Tanh(over / half), sample);
    }

    private void Trim()
    {
        var end = Left.Length;
        while (end > 1 && Math.Abs(Left[end - 1]) < Silence && Math.Abs(Right[end - 1]) < Silence)
            end--;
        end = Math.Min(Left.Length, end + Instrument.Rate / 100);
        Left = Left[..end];
        Right = Right[..end];
        var fade = Math.Min(end, Instrument.Rate / 100);
        for (var i = 0; i < fade; i++)
        {
            Left[end - 1 - i] *= (float)i / fade;
            Right[end - 1 - i] *= (float)i / fade;
        }
    }
}
