using System.Runtime.InteropServices;
using Engine;

namespace Tests.Benchmarks;

/// <summary>Counts how often the pixels of the window are painted over: what a graphics card's time depends on. Linux only.</summary>
internal static class PaintedPixels
{
    private const string Library = "libGL.so.1";

    private const int SamplesPassed = 0x8914;
    private const int Result = 0x8866;

    /// <summary>For each pixel and frame, on average; with what is painted on textures meanwhile.</summary>
    public static double Count(int frames, Action<int> draw)
    {
        glGenQueries(1, out var query);
        glBeginQuery(SamplesPassed, query);
        for (var frame = 0; frame < frames; frame++)
            draw(frame);
        glEndQuery(SamplesPassed);
        glGetQueryObjectui64v(query, Result, out var painted);
        glDeleteQueries(1, query);
        return painted / (double)frames / (Screen.Size.X * Screen.Size.Y);
    }

    [DllImport(Library)]
    private static extern void glGenQueries(int count, out uint query);

    [DllImport(Library)]
    private static extern void glDeleteQueries(int count, in uint query);

    [DllImport(Library)]
    private static extern void glBeginQuery(int what, uint query);

    [DllImport(Library)]
    private static extern void glEndQuery(int what);

    [DllImport(Library)]
    private static extern void glGetQueryObjectui64v(uint query, int what, out ulong answer);
}
