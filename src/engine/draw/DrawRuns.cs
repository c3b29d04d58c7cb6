using System.Numerics;

namespace Engine;

/// <summary>The variants of the shader that draws triangles. The more effects a variant knows, the longer each pixel takes.</summary>
public enum Shading : byte
{
    /// <summary>The texture as it is.</summary>
    Picture,

    /// <summary>Texture times tint.</summary>
    Plain,

    /// <summary>Texture times tint, with a banner's colour in place of magenta.</summary>
    Banner,

    /// <summary>Does what `Banner` does, and knows each `DrawEffect` without a variant of its own, such as `Grey`.</summary>
    Effects,

    /// <summary>Does what `Effects` does, and dissolves, too.</summary>
    Dissolving,

    /// <summary>Only `DrawEffect.Grass`.</summary>
    Grass,

    /// <summary>Only `DrawEffect.Bare`.</summary>
    Bare,

    /// <summary>Only `DrawEffect.Clouds` by day, and `DrawEffect.CloudShade`.</summary>
    Clouds,

    /// <summary>Only `DrawEffect.Clouds` in moonlight.</summary>
    MoonlitClouds,

    /// <summary>Only `DrawEffect.ClosedClouds`.</summary>
    ClosedClouds,
}

/// <summary>Triangles that are drawn at once, with the simplest shader that suits them all.</summary>
/// <param name="Slot">Index of the only texture that they use, or `Mixed` for several.</param>
/// <param name="Pixels">Roughly how many pixels they cover, counted only as far as `DrawRuns` needs to know.</param>
public record struct DrawRun(int FirstIndex, int IndexCount, int Slot, Shading Shading, float Pixels)
{
    public const int Mixed = -1;

    /// <summary>
    /// The mip level of the texture that the triangles read: 0 for the full size, 1 for half of it, and so on. Null lets the shader choose
    /// for each pixel.
    /// </summary>
    public int? Copy { get; set; }

    /// <summary>Requests the texture in the size that the run reads. False while a smaller mip level stands in for it.</summary>
    internal bool NeedSize(in DrawList.Call call)
    {
        if (Copy > 0 || Slot == Mixed || call.Textures[Slot]!.Source is not { } page)
            return true;
        page.UseFullSize();
        return !page.IsHalved;
    }
}

/// <summary>
/// Cuts a call of a draw list into runs. A shader that can choose among effects takes longer for each pixel, so large drawings get a run of
/// their own with a simple shader, while small ones stay together.
/// </summary>
/// <param name="bySize">
/// False for a graphics card, where calls take long and pixels do not. Then only land and what covers much of the screen get runs of their
/// own, and textures are mixed.
/// </param>
public sealed class DrawRuns(bool bySize = true)
{
    // Triangles that cover this many pixels get a draw call of their own: a simpler shader then saves more time than the call costs.
    private const float Large = 500;

    // The same for a graphics card, where a call takes long and pixels do not.
    private const float LargeOnCard = 30_000;

    // How far the mip level that suits a triangle may be from the level that its run reads.
    private const float MaxCopyDifference = 0.7f;

    // A run that covers fewer pixels may mix triangles that suit different mip levels of a repeating texture. The shader then chooses a
    // level for each pixel.
    private const float HugePixels = 60_000;

    // Largest `Copies.Spread` with which one mip level serves all triangles of a run.
    private const float MaxCopySpread = 0.6f;

    // `DrawEffect.Grass` and `Bare` show their texture eight times as large with each step of this much in their amount (0 to 255).
    private const int LandStep = 85;

    private readonly float _large = bySize ? Large : LargeOnCard;
    private DrawRun[] _runs = new DrawRun[64];
    private int _count;

    /// <summary>Returns the runs of a draw call. They are valid until `Cut` is called again.</summary>
    public ReadOnlySpan<DrawRun> Cut(DrawList list, in DrawList.Call call)
    {
        _count = 0;
        var vertices = list.Vertices;
        var indices = list.Indices;
        var seen = list.Size / list.Fineness;
        var pixelsInUnit = list.Size.X * list.Size.Y / 4;
        var alike = new DrawRun(call.FirstIndex, 0, DrawRun.Mixed, Shading.Plain, 0);
        var hasCopies = false;
        var copies = default(Copies);
        for (var i = call.FirstIndex; i < call.FirstIndex + call.IndexCount; i += 3)
        {
            ref readonly var first = ref vertices[indices[i]];
            ref readonly var second = ref vertices[indices[i + 1]];
            ref readonly var third = ref vertices[indices[i + 2]];
            var texture = call.Textures[first.Slot]!;
            var shading = ShadingOf(first);
            if (bySize && shading == Shading.Plain && !texture.Repeats && IsWhite(first, second, third))
                shading = Shading.Picture;
            var copy = bySize ? CopyOf(first, second, third, texture, seen) : null;
            var isAlike = first.Slot == alike.Slot && shading == alike.Shading;
            if (isAlike && MathF.Abs((copy - alike.Copy) ?? 0) > MaxCopyDifference)
            {
                isAlike = hasCopies = texture.Repeats && shading < Shading.Grass && alike.Pixels < HugePixels;
                alike.Copy = isAlike ? null : alike.Copy;
            }
            if (!isAlike)
            {
                Add(alike, copies);
                (hasCopies, copies) = (false, default);
                // Land and clouds never share a run with anything else: their shaders can draw nothing else.
                alike = new DrawRun(i, 0, first.Slot, shading, shading >= Shading.Grass ? _large : 0);
            }
            alike.IndexCount += 3;
            if (copy is { } wanted && !hasCopies)
                alike.Copy ??= CopyChoice.Nearest(wanted);
            if (copy is null && alike.Pixels >= _large)
                continue;
            var pixels = pixelsInUnit * AreaOf(first.Position, second.Position, third.Position);
            alike.Pixels += pixels;
            if (copy is { } own)
                copies.Add(own, pixels);
        }
        Add(alike, copies);
        return _runs.AsSpan(0, _count);
    }

    private void Add(DrawRun run, in Copies copies)
    {
        if (run.IndexCount == 0)
            return;
        // Rivers and roads stretch their texture a little at each bend, but one mip level serves for all of it.
        if (run is { Copy: null, Shading: Shading.Picture or Shading.Plain, Slot: not DrawRun.Mixed } && copies.Spread < MaxCopySpread)
            run.Copy = CopyChoice.Nearest(copies.Mean);
        if (_count > 0 && MayJoin(_runs[_count - 1], run))
        {
            // The joined run still counts as small, however many small drawings it holds: otherwise each would need a call of its own.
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

    // Whether two runs can be drawn as one. A renderer in software compiles a shader anew for each kind of texture, so a run of several
    // textures would need one for each order of their kinds. That takes a tenth of a second, in the middle of the game.
    private bool MayJoin(in DrawRun last, in DrawRun next) =>
        last.Pixels < _large && next.Pixels < _large && (!bySize || last.Slot == next.Slot && last.Copy == next.Copy);

    private static float? CopyOf(in DrawVertex a, in DrawVertex b, in DrawVertex c, Texture texture, Vector2 screen)
    {
        var isLand = (DrawEffect)a.Effect is DrawEffect.Grass or DrawEffect.Bare;
        // Unless `Amount` is a multiple of `LandStep`, grass and bare ground show their texture in two sizes.
        if (texture.Filter != TextureFilter.Mipmapped || isLand && a.Amount % LandStep != 0)
            return null;
        var copy = CopyChoice.Of(a, b, c, texture, screen) - (isLand ? a.Amount / LandStep * 3 : 0);
        return float.IsFinite(copy) ? Math.Clamp(copy, 0, texture.SmallerCopies) : null;
    }

    private static bool IsWhite(in DrawVertex a, in DrawVertex b, in DrawVertex c) => (a.Color & b.Color & c.Color) == uint.MaxValue;

    private static Shading ShadingOf(in DrawVertex vertex) =>
        (DrawEffect)vertex.Effect switch
        {
            DrawEffect.Dissolve => Shading.Dissolving,
            DrawEffect.Grass => Shading.Grass,
            DrawEffect.Bare => Shading.Bare,
            DrawEffect.Clouds when vertex.Amount > 0 => Shading.MoonlitClouds,
            DrawEffect.Clouds or DrawEffect.CloudShade => Shading.Clouds,
            DrawEffect.ClosedClouds => Shading.ClosedClouds,
            DrawEffect.None => vertex.Position.Z == 0 ? Shading.Plain : Shading.Banner,
            _ => Shading.Effects,
        };

    // Returns a triangle's area in clip space. One that reaches behind the lens is ground, and counts as the whole screen.
    private static float AreaOf(Vector4 a, Vector4 b, Vector4 c)
    {
        if (a.W <= 0 || b.W <= 0 || c.W <= 0)
            return 4;
        var corner = new Vector2(a.X, a.Y) / a.W;
        var one = new Vector2(b.X, b.Y) / b.W - corner;
        var other = new Vector2(c.X, c.Y) / c.W - corner;
        return MathF.Abs(one.X * other.Y - one.Y * other.X) / 2;
    }

    /// <summary>Sums up which mip levels suit a run's triangles, weighted by the triangles' pixels.</summary>
    private struct Copies
    {
        private float _pixels,
            _sum,
            _squares;

        public readonly float Mean => _sum / _pixels;

        /// <summary>Standard deviation of the added mip levels; `NaN` for a run without pixels.</summary>
        public readonly float Spread => MathF.Sqrt(MathF.Max(_squares / _pixels - Mean * Mean, 0));

        public void Add(float copy, float pixels)
        {
            _pixels += pixels;
            _sum += copy * pixels;
            _squares += copy * copy * pixels;
        }
    }
}
