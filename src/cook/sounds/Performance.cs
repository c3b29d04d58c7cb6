using Cook.Sounds.Instruments;

namespace Cook.Sounds;

/// <summary>Plays a score: makes the samples of its left and right side.</summary>
public sealed class Performance
{
    // The highest peak of a sound that repeats, in decibels. Decoding changes samples a little, so full ones could be cut off.
    private const double LoopCeiling = -1.5;

    // The highest peak of a sound that plays only once, in decibels. It leaves room for music.
    private const double OnceCeiling = -5;

    // Samples softer than this are cut off at the sound's end.
    private const float Silence = 0.0004f;

    public float[] Left { get; private set; }
    public float[] Right { get; private set; }

    /// <summary>True when both sides are the same, so that only one is stored.</summary>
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
            new Room(score.Room).AddEcho(sent, Left, Right);
        if (score.LoopSeconds > 0)
            MakeLoop(Samples(score.LoopSeconds));
        Level(score.Loudness, score.LoopSeconds > 0 ? LoopCeiling : OnceCeiling);
        if (score.LoopSeconds <= 0)
            Trim();
        IsMono = Left.AsSpan().SequenceEqual(Right);
    }

    /// <summary>Returns the samples as they are stored: 16-bit numbers, the left and the right side in turn.</summary>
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
        // Wherever the instrument is between left and right, both sides together have the same power, so that it is equally loud
        // everywhere.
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

    // Makes the sound repeat without a gap: whatever still rings after `length` samples is added to its start.
    private void MakeLoop(int length)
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
        // Lets the highest peak reach twice the ceiling, since `Flattened` then brings it below the ceiling. If all peaks had to fit
        // without that, a few hard beats would make the whole sound soft.
        gain = Math.Min(gain, 2 * ceiling / peak);
        foreach (var side in (float[][])[Left, Right])
            for (var i = 0; i < side.Length; i++)
                side[i] = Flattened((float)(side[i] * gain), (float)ceiling);
    }

    // Leaves a sample as it is up to half the ceiling, and flattens it more and more above that, so that it never exceeds the ceiling.
    private static float Flattened(float sample, float ceiling)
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
