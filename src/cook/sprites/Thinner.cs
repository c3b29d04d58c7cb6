using System.Numerics;

namespace Cook.Sprites;

/// <summary>Takes the outermost pixels off a picture. The drawing library's own filter does the same in a hundred times as long.</summary>
public static class Thinner
{
    /// <summary>Each pixel gets the least of all that lie within `reach` of it, by rows and columns. Beyond the edges nothing is.</summary>
    /// <param name="pixels">Of four bytes each.</param>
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
