using System.Globalization;
using System.Runtime.InteropServices;
using Cook.Sounds.Instruments;
using Raylib_cs;

namespace Cook.Sounds;

/// <summary>Writes a played sound to a file, in the format that the file's ending names.</summary>
public static class SoundFile
{
    /// <summary>Runs `Cook sound FILE.xml OUT.wav`: makes a sound file without the game, and prints how loud the sound is.</summary>
    public static int Run(string[] arguments)
    {
        if (arguments is not [var file, var made])
        {
            Console.Error.WriteLine("usage: Cook sound FILE.xml OUT.wav");
            return 2;
        }
        try
        {
            var played = new Performance(SoundReader.Read(file));
            Save(played, made);
            Console.WriteLine(
                string.Create(
                    CultureInfo.InvariantCulture,
                    $"{Path.GetFileNameWithoutExtension(file), -24} {played.Seconds, 7:0.00} s  loudest {Loudness.Loudest(played.Left, played.Right), 6:0.0} dB  peak {20 * Math.Log10(Loudness.Peak(played.Left, played.Right)), 5:0.0} dB"
                )
            );
            return 0;
        }
        catch (SoundFault fault)
        {
            Console.Error.WriteLine($"{file}:{fault.Line}:{fault.Column}: {fault.Message}");
            return 1;
        }
    }

    private static readonly Lock Writing = new();

    public static unsafe void Save(Performance played, string made)
    {
        Raylib.SetTraceLogLevel(TraceLogLevel.Error);
        var folder = Path.GetDirectoryName(Path.GetFullPath(made))!;
        Directory.CreateDirectory(folder);
        var beside = Path.Combine(folder, "new." + Path.GetFileName(made));
        fixed (short* samples = played.ToStored())
        {
            var wave = new Wave
            {
                SampleCount = (uint)played.Left.Length,
                SampleRate = Instrument.Rate,
                SampleSize = 16,
                Channels = played.IsMono ? 1u : 2u,
                Data = samples,
            };
            var name = Marshal.StringToCoTaskMemUTF8(beside);
            try
            {
                // The library checks the name's ending in memory that all threads share, so only one thread writes at a time.
                bool written;
                lock (Writing)
                    written = Raylib.ExportWave(wave, (sbyte*)name);
                if (!written)
                    throw new IOException($"{beside} cannot be written");
            }
            finally
            {
                Marshal.FreeCoTaskMem(name);
            }
        }
        File.Move(beside, made, overwrite: true);
    }
}
