using System.Numerics;

namespace Engine;

/// <summary>How much of the shader some triangles need; each step costs time in every pixel.</summary>
public enum Shading : byte
{
    /// <summary>Texture times tint.</summary>
    Plain,

    /// <summary>Banners, greys, masks and panes.</summary>
    Effects,

    /// <summary>The effects, and dissolving too.</summary>
    Dissolving,

    /// <summary>`DrawEffect.Grass`, and nothing else.</summary>
    Grass,

    /// <summary>`DrawEffect.Bare`, and nothing else.</summary>
    Bare,
}

/// <summary>Triangles that are drawn at once, with the least of the shader that they need.</summary>
/// <param name="Slot">The one texture of their call that they use, or `Mixed`.</param>
/// <param name="Pixels">Roughly how much of the screen they cover.</param>
public record struct DrawRun(int FirstIndex, int IndexCount, int Slot, Shading Shading, float Pixels)
{
    public const int Mixed = -1;
}

/// <summary>
/// Cuts a call of a draw list into runs. Choosing among textures and effects is paid for in each pixel, so whatever is large gets a run of
/// its own with a simple shader, while small things stay together.
/// </summary>
/// <param name="bySize">False for a graphics card, where calls are dear and pixels are not: only land is set apart then.</param>
public sealed class DrawRuns(bool bySize = true)
{
    // From this many pixels on, a simpler shader saves more than another draw call costs.
    private const float Large = 500;

    private DrawRun[] _runs = new DrawRun[64];
    private int _count;

    /// <summary>The answer holds until the next call is cut.</summary>
    public ReadOnlySpan<DrawRun> Cut(DrawList list, in DrawList.Call call)
    {
        _count = 0;
        var vertices = list.Vertices;
        var indices = list.Indices;
        var pixelsInUnit = list.Size.X * list.Size.Y / 4;
        var alike = new DrawRun(call.FirstIndex, 0, 0, Shading.Plain, 0);
        for (var i = call.FirstIndex; i < call.FirstIndex + call.IndexCount; i += 3)
        {
            ref readonly var first = ref vertices[indices[i]];
            var shading = ShadingOf(first);
            if (first.Slot != alike.Slot || shading != alike.Shading)
            {
                Add(alike);
                // Land never shares a run: its shader knows nothing else.
                alike = new DrawRun(i, 0, first.Slot, shading, shading >= Shading.Grass ? Large : 0);
            }
            alike.IndexCount += 3;
            if (bySize && alike.Pixels < Large)
                alike.Pixels += pixelsInUnit * AreaOf(first.Position, vertices[indices[i + 1]].Position, vertices[indices[i + 2]].Position);
        }
        Add(alike);
        return _runs.AsSpan(0, _count);
    }

    private void Add(DrawRun run)
    {
        if (run.IndexCount == 0)
            return;
        if (_count > 0 && run.Pixels < Large && _runs[_count - 1].Pixels < Large)
        {
            // Small things stay small however many they are: each of them would need a call of its own.
            ref var last = ref _runs[_count - 1];
            last.IndexCount += run.IndexCount;
            if (last.Slot != run.Slot)
                last.Slot = DrawRun.Mixed;
            if (last.Shading < run.Shading)
                last.Shading = run.Shading;
            return;
        }
        if (_count == _runs.Length)
            Array.Resize(ref _runs, _count * 2);
        _runs[_count++] = run;
    }

    private static Shading ShadingOf(in DrawVertex vertex) =>
        (DrawEffect)vertex.Effect switch
        {
            DrawEffect.Dissolve => Shading.Dissolving,
            DrawEffect.Grass => Shading.Grass,
            DrawEffect.Bare => Shading.Bare,
            DrawEffect.None when vertex.Position.Z == 0 => Shading.Plain,
            _ => Shading.Effects,
        };

    // In clip space. A triangle that reaches behind the lens is ground, and fills the screen.
    private static float AreaOf(Vector4 a, Vector4 b, Vector4 c)
    {
        if (a.W <= 0 || b.W <= 0 || c.W <= 0)
            return 4;
        var corner = new Vector2(a.X, a.Y) / a.W;
        var one = new Vector2(b.X, b.Y) / b.W - corner;
        var other = new Vector2(c.X, c.Y) / c.W - corner;
        return MathF.Abs(one.X * other.Y - one.Y * other.X) / 2;
    }
}
