using System.Numerics;

namespace Cook.Sprites;

/// <summary>
/// Removes the outermost pixels of a shape. The drawing library's own filter does the same, but takes a hundred times as long.
/// </summary>
public static class Thinner
{
    /// <summary>
    /// Gives each pixel the least value of all pixels within `reach` rows and columns of it. Outside the picture everything counts as 0.
    /// </summary>
    /// <param name="pixels">The picture, with four bytes for each pixel.</param>
    public static void Thin(Span<byte> pixels, int width, int reach)
    {
        var rowBytes = width * 4;
        var last = pixels.Length / rowBytes - 1;
        var all = pixels.ToArray();
        for (var y = 0; y <= last; y++)
        {
            var row = pixels.Slice(y * rowBytes, rowBytes);
            for (var away = 1; away <= reach; away++)
            {
                TakeLeast(row, y < away ? default : all.AsSpan((y - away) * rowBytes, rowBytes));
                TakeLeast(row, y + away > last ? default : all.AsSpan((y + away) * rowBytes, rowBytes));
            }
        }

        var whole = new byte[rowBytes];
        for (var y = 0; y <= last; y++)
        {
            var row = pixels.Slice(y * rowBytes, rowBytes);
            row.CopyTo(whole);
            for (var away = 4; away <= Math.Min(reach * 4, rowBytes); away += 4)
            {
                TakeLeast(row[away..], whole.AsSpan(0, rowBytes - away));
                TakeLeast(row[..^away], whole.AsSpan(away));
                row[..away].Clear();
                row[^away..].Clear();
            }
        }
    }

    private static void TakeLeast(Span<byte> into, ReadOnlySpan<byte> from)
    {
        if (from.IsEmpty)
        {
            into.Clear();
            return;
        }
        var i = 0;
        for (; i <= into.Length - Vector<byte>.Count; i += Vector<byte>.Count)
            Vector.Min(new Vector<byte>(into[i..]), new Vector<byte>(from[i..])).CopyTo(into[i..]);
        for (; i < into.Length; i++)
            into[i] = Math.Min(into[i], from[i]);
    }
}
