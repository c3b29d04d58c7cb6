using System.Runtime.InteropServices;

namespace Engine;

public static class Pixels
{
    /// <summary>Writes the picture at half its size: each pixel is the mean of four. A last odd row or column is left out.</summary>
    public static void Halve(ReadOnlySpan<byte> from, int width, int height, int pixelBytes, Span<byte> to)
    {
        if (pixelBytes == 4)
            HalveColours(MemoryMarshal.Cast<byte, uint>(from), width, height, MemoryMarshal.Cast<byte, uint>(to));
        else
            for (var y = 0; y < height / 2; y++)
            {
                var upper = from.Slice(2 * y * width, width);
                var lower = from.Slice((2 * y + 1) * width, width);
                for (var x = 0; x < width / 2; x++)
                    to[y * (width / 2) + x] = (byte)((upper[2 * x] + upper[2 * x + 1] + lower[2 * x] + lower[2 * x + 1] + 2) / 4);
            }
    }

    public static void SwapRedAndBlue(Span<byte> pixels)
    {
        foreach (ref var pixel in MemoryMarshal.Cast<byte, uint>(pixels))
            pixel = pixel & 0xFF00FF00 | (pixel & 0xFF) << 16 | pixel >> 16 & 0xFF;
    }

    // Adds up two of the four colour bytes at a time, each with free bits above it for the sum.
    private static void HalveColours(ReadOnlySpan<uint> from, int width, int height, Span<uint> to)
    {
        const uint Even = 0x00FF00FF;
        const uint Half = 0x00020002;
        for (var y = 0; y < height / 2; y++)
        {
            var upper = from.Slice(2 * y * width, width);
            var lower = from.Slice((2 * y + 1) * width, width);
            var row = to.Slice(y * (width / 2), width / 2);
            for (var x = 0; x < row.Length; x++)
            {
                var (a, b, c, d) = (upper[2 * x], upper[2 * x + 1], lower[2 * x], lower[2 * x + 1]);
                var even = (a & Even) + (b & Even) + (c & Even) + (d & Even) + Half;
                var odd = (a >> 8 & Even) + (b >> 8 & Even) + (c >> 8 & Even) + (d >> 8 & Even) + Half;
                row[x] = even >> 2 & Even | (odd >> 2 & Even) << 8;
            }
        }
    }
}
