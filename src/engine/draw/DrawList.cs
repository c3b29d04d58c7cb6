using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>How a triangle is coloured, beyond multiplying its texture by its vertices' colour, the tint.</summary>
public enum DrawEffect : byte
{
    None,

    /// <summary>Colours become greys.</summary>
    Grey,

    /// <summary>Only the texture's alpha counts, filled with the tint: text and shapes.</summary>
    Mask,

    /// <summary>The drawing dissolves; the amount is how far, from 0 to 1.</summary>
    Dissolve,

    /// <summary>
    /// Gives a drawing the colours of evening and night, and lets its window panes shine, which are violet in drawings. The amount is
    /// `WorldView.Glow`: 0.5 in the evening, 1 by night.
    /// </summary>
    Panes,

    /// <summary>The opaque parts of the drawing, filled with the tint: its shape without its shadow.</summary>
    Silhouette,

    /// <summary>
    /// Grass in three tones. The texture's red is the grain, its green the patches and its blue the light on hills. Each third of the
    /// amount shows the texture eight times as large; in between, both sizes are blended.
    /// </summary>
    Grass,

    /// <summary>
    /// Sand or snow, from the same texture as grass. It ends in a ragged edge about where the tint's alpha falls below a half.
    /// </summary>
    Bare,

    /// <summary>
    /// Clouds that open in more and more places while the tint's alpha falls from 1 to 0. The texture's alpha, from a half to 1, says how
    /// long a place stays closed. In moonlight the brightest parts keep a cool rim, and the rest turns deep blue; the amount is how much
    /// night it is.
    /// </summary>
    Clouds,

    /// <summary>The shadow that clouds cast, coloured by the tint.</summary>
    CloudShade,

    /// <summary>Clouds by day without any opening. They are opaque.</summary>
    ClosedClouds,

    /// <summary>`Panes` by night, with a pale line of moonlight along the upper edges. Only on a graphics card.</summary>
    MoonlitPanes,
}

[StructLayout(LayoutKind.Sequential)]
public struct DrawVertex
{
    /// <summary>
    /// Position in clip space, before the division by w. As there is no depth, z is 0, or a banner's colour; see `DrawList.Banner`.
    /// </summary>
    public Vector4 Position;
    public Vector2 Uv;

    /// <summary>See `Color.Packed`.</summary>
    public uint Color;

    /// <summary>Index into the textures of the call.</summary>
    public byte Slot;

    /// <summary>A `DrawEffect`.</summary>
    public byte Effect;

    /// <summary>Strength of the effect, from 0 to 255.</summary>
    public byte Amount;

    /// <summary>How much shines through clouds, from 0 to 255.</summary>
    public byte Sheer;
}

/// <summary>
/// Colour over the whole width of the screen, multiplied by its alpha. It runs evenly from `Lower` at the height `From` to `Upper` at the
/// height `To`, both fractions of the screen's height, and stays the same beyond them.
/// </summary>
internal readonly record struct Veil(Vector4 Lower, Vector4 Upper, float From, float To);

/// <summary>
/// Triangles in the order in which they are drawn. Up to eight textures share a draw call, so that pictures and text may alternate.
/// </summary>
public sealed class DrawList
{
    public const int TextureSlots = 8;

    /// <summary>The most veils that the shader can mix in: haze, and the night's air.</summary>
    internal const int MostVeils = 2;

    /// <summary>A range of indices that share a clip and up to eight textures. `DrawRuns` may cut it into several draw calls.</summary>
    public struct Call
    {
        public int FirstVertex,
            FirstIndex,
            IndexCount,
            TextureCount;
        public Textures Textures;

        /// <summary>Area in which the call draws, in pixels from the lower left; null draws everywhere.</summary>
        public Area? Clip;
    }

    [System.Runtime.CompilerServices.InlineArray(TextureSlots)]
    public struct Textures
    {
        private Texture? _first;
    }

    private readonly List<Area> _clips = [];
    private readonly List<(Area Area, int Indices)> _hidden = [];
    private readonly GrowingRoom<DrawVertex> _vertices = new();
    private readonly GrowingRoom<int> _indices = new();
    private readonly Veil[] _veils = new Veil[MostVeils];
    private int _veilCount;
    private Call[] _calls = new Call[2];

    public int VertexCount { get; private set; }
    public int IndexCount { get; private set; }
    public int CallCount { get; private set; }

    public ReadOnlySpan<DrawVertex> Vertices => _vertices.All[..VertexCount];

    /// <summary>The vertices from this one on, to be changed while they are new.</summary>
    internal Span<DrawVertex> From(int first) => _vertices.All[first..VertexCount];

    public ReadOnlySpan<int> Indices => _indices.All[..IndexCount];
    public ReadOnlySpan<Call> Calls => _calls.AsSpan(0, CallCount);

    /// <summary>Bytes of memory that the list keeps for its triangles, also while it is empty.</summary>
    public int RoomBytes => _vertices.Bytes + _indices.Bytes;

    /// <summary>The size in pixels of what is drawn on.</summary>
    public Vector2 Size { get; private set; } = new(1280, 720);

    /// <summary>
    /// How many pixels of the list, side by side, are seen as one pixel of the screen. Textures are then loaded no larger than the screen
    /// needs them.
    /// </summary>
    internal float Fineness { get; private set; } = 1;

    /// <summary>Whether the list is painted over what a texture shows already, instead of clearing the texture first.</summary>
    public bool GoesOn { get; internal set; }

    /// <summary>
    /// Areas in pixels that something opaque hides, each with the number of indices that lie below it. These numbers never fall.
    /// </summary>
    public ReadOnlySpan<(Area Area, int Indices)> Hidden => CollectionsMarshal.AsSpan(_hidden);

    /// <summary>Tells the renderer that what is added next hides this whole area, so that nothing below needs to be drawn there.</summary>
    public void Hide(Area area) => _hidden.Add((Clip?.Intersect(area) ?? area, IndexCount));

    /// <summary>
    /// Colours through which the world is seen, such as haze, the nearest last. Only for a graphics card, which mixes them into the first
    /// `VeiledCalls` calls.
    /// </summary>
    internal ReadOnlySpan<Veil> Veils => _veils.AsSpan(0, _veilCount);

    /// <summary>How many calls, from the first one on, are seen through the veils.</summary>
    internal int VeiledCalls { get; private set; }

    /// <summary>
    /// Adds a veil over everything that was added so far. False when that is not possible, and the caller must draw the veil as triangles.
    /// </summary>
    internal bool Add(in Veil veil)
    {
        var isNext = _veilCount == 0 || VeiledCalls == CallCount - 1 && _calls[VeiledCalls].IndexCount == 0;
        if (_veilCount == MostVeils || !isNext)
            return false;
        _veils[_veilCount++] = veil;
        OpenCall(Clip);
        VeiledCalls = CallCount - 1;
        return true;
    }

    public void Begin(Vector2 size, float fineness = 1)
    {
        Fineness = fineness;
        GoesOn = false;
        _veilCount = VeiledCalls = 0;
        _hidden.Clear();
        Size = size;
        _vertices.Begin(VertexCount);
        _indices.Begin(IndexCount);
        VertexCount = IndexCount = CallCount = 0;
        _clips.Clear();
    }

    /// <summary>Empties the list and frees its memory. For a list that will not be drawn for a while.</summary>
    internal void GiveUp()
    {
        Begin(Size);
        _vertices.GiveUp();
        _indices.GiveUp();
        _calls = new Call[2];
    }

    /// <summary>Limits drawing to an area (pixels from the lower left) until `PopClip`.</summary>
    public void PushClip(Area area)
    {
        _clips.Add(_clips.Count > 0 ? _clips[^1].Intersect(area) : area);
        OpenCall(Clip);
    }

    public void PopClip()
    {
        _clips.RemoveAt(_clips.Count - 1);
        OpenCall(Clip);
    }

    /// <summary>Returns a point, in pixels from the lower left, in clip space.</summary>
    public Vector4 FromPixels(Vector2 point) => new(point.X / Size.X * 2 - 1, point.Y / Size.Y * 2 - 1, 0, 1);

    /// <summary>Returns the z for vertices whose texture shows this colour instead of magenta.</summary>
    public static float Banner(Color color) => Math.Max((color with { A = 1 }).Packed & 0xFFFFFF, 1);

    /// <summary>
    /// Adds a mesh and returns its vertices. The caller must set their position, uv and colour. Indices count from 0 within the mesh.
    /// </summary>
    public Span<DrawVertex> Add<TIndex>(
        Texture texture,
        int vertexCount,
        ReadOnlySpan<TIndex> indices,
        DrawEffect effect = DrawEffect.None,
        float amount = 0
    )
        where TIndex : IBinaryInteger<TIndex>
    {
        var slot = SlotOf(texture);
        Reserve(vertexCount, indices.Length);
        var addedIndices = _indices.All.Slice(IndexCount, indices.Length);
        for (var i = 0; i < indices.Length; i++)
            addedIndices[i] = VertexCount + int.CreateTruncating(indices[i]);
        IndexCount += indices.Length;
        _calls[CallCount - 1].IndexCount += indices.Length;

        var added = _vertices.All.Slice(VertexCount, vertexCount);
        VertexCount += vertexCount;
        var amountByte = (byte)(Math.Clamp(amount, 0, 1) * 255 + 0.5f);
        foreach (ref var vertex in added)
        {
            vertex.Slot = (byte)slot;
            vertex.Effect = (byte)effect;
            vertex.Amount = amountByte;
            vertex.Sheer = 0;
        }
        return added;
    }

    /// <summary>
    /// Adds a rectangle. Its corners go clockwise from the lower left. `uv` is in fractions of the texture, from its upper left.
    /// </summary>
    public void Quad(
        Texture texture,
        Vector4 a,
        Vector4 b,
        Vector4 c,
        Vector4 d,
        Area uv,
        uint color,
        DrawEffect effect = DrawEffect.None,
        float amount = 0
    )
    {
        var slot = SlotOf(texture);
        Reserve(4, 6);
        var first = VertexCount;
        var vertices = _vertices.All.Slice(first, 4);
        var kind = new DrawVertex
        {
            Color = color,
            Slot = (byte)slot,
            Effect = (byte)effect,
            Amount = (byte)(Math.Clamp(amount, 0, 1) * 255),
        };
        var (left, top, right, bottom) = (uv.X, uv.Y, uv.Right, uv.Top);
        vertices[0] = kind with { Position = a, Uv = new Vector2(left, bottom) };
        vertices[1] = kind with { Position = b, Uv = new Vector2(left, top) };
        vertices[2] = kind with { Position = c, Uv = new Vector2(right, top) };
        vertices[3] = kind with { Position = d, Uv = new Vector2(right, bottom) };
        VertexCount += 4;

        var indices = _indices.All.Slice(IndexCount, 6);
        (indices[0], indices[1], indices[2], indices[3], indices[4], indices[5]) = (
            first,
            first + 1,
            first + 2,
            first,
            first + 2,
            first + 3
        );
        IndexCount += 6;
        _calls[CallCount - 1].IndexCount += 6;
    }

    /// <summary>Makes everything from a vertex on more transparent.</summary>
    internal void Fade(int firstVertex, float alpha)
    {
        if (alpha >= 1)
            return;
        var part = (uint)(Math.Max(0, alpha) * 256);
        foreach (ref var vertex in _vertices.All[firstVertex..VertexCount])
        {
            // Two channels at a time; the colours are multiplied by alpha already.
            var even = (vertex.Color & 0x00FF00FF) * part >> 8 & 0x00FF00FF;
            var odd = (vertex.Color >> 8 & 0x00FF00FF) * part & 0xFF00FF00;
            vertex.Color = even | odd;
        }
    }

    /// <summary>Adds all triangles and clips of another list with the same `Size`.</summary>
    public void Append(DrawList other)
    {
        foreach (var (area, indices) in other.Hidden)
            _hidden.Add((area, IndexCount + indices));
        Reserve(other.VertexCount, other.IndexCount);
        Span<byte> slots = stackalloc byte[TextureSlots];
        for (var i = 0; i < other.CallCount; i++)
        {
            ref readonly var call = ref other._calls[i];
            if (call.IndexCount == 0)
                continue;
            if (CallCount == 0 || _calls[CallCount - 1].Clip != call.Clip || !HasRoom(call))
                OpenCall(call.Clip);
            var moved = false;
            for (var slot = 0; slot < call.TextureCount; slot++)
            {
                slots[slot] = (byte)SlotOf(call.Textures[slot]!);
                moved |= slots[slot] != slot;
            }

            var end = i + 1 < other.CallCount ? other._calls[i + 1].FirstVertex : other.VertexCount;
            var vertices = _vertices.All.Slice(VertexCount, end - call.FirstVertex);
            other._vertices.All.Slice(call.FirstVertex, vertices.Length).CopyTo(vertices);
            if (moved)
                foreach (ref var vertex in vertices)
                    vertex.Slot = slots[vertex.Slot];

            var shift = VertexCount - call.FirstVertex;
            var from = other._indices.All.Slice(call.FirstIndex, call.IndexCount);
            var to = _indices.All.Slice(IndexCount, call.IndexCount);
            for (var index = 0; index < from.Length; index++)
                to[index] = from[index] + shift;
            VertexCount += vertices.Length;
            IndexCount += from.Length;
            _calls[CallCount - 1].IndexCount += from.Length;
        }
        if (CallCount > 0 && _calls[CallCount - 1].Clip != Clip)
            OpenCall(Clip);
    }

    private bool HasRoom(in Call call)
    {
        ref readonly var last = ref _calls[CallCount - 1];
        var needed = last.TextureCount;
        for (var i = 0; i < call.TextureCount; i++)
        {
            var known = false;
            for (var slot = 0; slot < last.TextureCount; slot++)
                known |= ReferenceEquals(last.Textures[slot], call.Textures[i]);
            if (!known)
                needed++;
        }
        return needed <= TextureSlots;
    }

    private void Reserve(int vertices, int indices)
    {
        _vertices.Reserve(VertexCount + vertices);
        _indices.Reserve(IndexCount + indices);
    }

    private Area? Clip => _clips.Count > 0 ? _clips[^1] : null;

    private void OpenCall(Area? clip)
    {
        if (CallCount > 0 && _calls[CallCount - 1].IndexCount == 0)
            CallCount--;
        if (CallCount == _calls.Length)
            Array.Resize(ref _calls, CallCount * 2);
        _calls[CallCount++] = new Call
        {
            FirstVertex = VertexCount,
            FirstIndex = IndexCount,
            Clip = clip,
        };
    }

    private int SlotOf(Texture texture)
    {
        if (CallCount == 0)
            OpenCall(Clip);
        ref var call = ref _calls[CallCount - 1];
        for (var i = 0; i < call.TextureCount; i++)
            if (ReferenceEquals(call.Textures[i], texture))
                return i;
        if (call.TextureCount == TextureSlots)
        {
            OpenCall(Clip);
            call = ref _calls[CallCount - 1];
        }
        call.Textures[call.TextureCount] = texture;
        return call.TextureCount++;
    }
}
