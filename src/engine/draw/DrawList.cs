using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine;

/// How a triangle is coloured beyond texture times tint.
public enum DrawEffect : byte
{
    None,
    /// Colours become greys.
    Grey,
    /// The texture is a mask in its alpha: text and shapes.
    Mask,
    /// Eaten away from 0 to 1 by the effect's amount.
    Dissolve,
}

[StructLayout(LayoutKind.Sequential)]
public struct DrawVertex
{
    /// In clip space, before the division by w.
    public Vector4 Position;
    public Vector2 Uv;

    /// See `Color.Packed`.
    public uint Color;

    /// Texture slot, effect and its amount from 0 to 255.
    public byte Slot, Effect, Amount, Unused;
}

/// Triangles in the order in which they are drawn. Up to eight textures share a draw call, so that pictures and text may alternate.
public sealed class DrawList
{
    public const int TextureSlots = 8;

    /// A run of indices that one draw call draws.
    public struct Call
    {
        public int FirstVertex, FirstIndex, IndexCount, TextureCount;
        public Textures Textures;

        /// In pixels from the lower left; null draws everywhere.
        public Area? Clip;
    }

    [System.Runtime.CompilerServices.InlineArray(TextureSlots)]
    public struct Textures { private Texture? _first; }

    private readonly List<Area> _clips = [];
    private DrawVertex[] _vertices = new DrawVertex[4096];
    private int[] _indices = new int[8192];
    private Call[] _calls = new Call[64];

    public int VertexCount { get; private set; }
    public int IndexCount { get; private set; }
    public int CallCount { get; private set; }

    public ReadOnlySpan<DrawVertex> Vertices => _vertices.AsSpan(0, VertexCount);
    public ReadOnlySpan<int> Indices => _indices.AsSpan(0, IndexCount);
    public ReadOnlySpan<Call> Calls => _calls.AsSpan(0, CallCount);

    /// The size in pixels of what is drawn on.
    public Vector2 Size { get; private set; } = new(1280, 720);

    public void Begin(Vector2 size)
    {
        Size = size;
        VertexCount = IndexCount = CallCount = 0;
        _clips.Clear();
    }

    /// Nothing outside the area (pixels from the lower left) is drawn until `PopClip`.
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

    /// Takes pixels from the lower left to clip space.
    public Vector4 FromPixels(Vector2 point) => new(point.X / Size.X * 2 - 1, point.Y / Size.Y * 2 - 1, 0, 1);

    /// Reserves room for a mesh and answers its vertices to fill; indices count from 0 within it. Slot, effect and amount are set here.
    public Span<DrawVertex> Add(Texture texture, int vertexCount, ReadOnlySpan<int> indices, DrawEffect effect = DrawEffect.None, float amount = 0)
    {
        var slot = SlotOf(texture);
        Reserve(vertexCount, indices.Length);
        for (var i = 0; i < indices.Length; i++) _indices[IndexCount + i] = VertexCount + indices[i];
        IndexCount += indices.Length;
        _calls[CallCount - 1].IndexCount += indices.Length;

        var added = _vertices.AsSpan(VertexCount, vertexCount);
        VertexCount += vertexCount;
        var amountByte = (byte)(Math.Clamp(amount, 0, 1) * 255);
        foreach (ref var vertex in added)
        {
            vertex.Slot = (byte)slot;
            vertex.Effect = (byte)effect;
            vertex.Amount = amountByte;
        }
        return added;
    }

    private static readonly int[] QuadIndices = [0, 1, 2, 0, 2, 3];

    /// Four corners, from the lower left on clockwise: lower left, upper left, upper right, lower right. The uv area is in parts of the texture, from its upper left.
    public void Quad(Texture texture, Vector4 a, Vector4 b, Vector4 c, Vector4 d, Area uv, uint color, DrawEffect effect = DrawEffect.None, float amount = 0)
    {
        var corners = Add(texture, 4, QuadIndices, effect, amount);
        (corners[0].Position, corners[0].Uv, corners[0].Color) = (a, new Vector2(uv.X, uv.Top), color);
        (corners[1].Position, corners[1].Uv, corners[1].Color) = (b, new Vector2(uv.X, uv.Y), color);
        (corners[2].Position, corners[2].Uv, corners[2].Color) = (c, new Vector2(uv.Right, uv.Y), color);
        (corners[3].Position, corners[3].Uv, corners[3].Color) = (d, new Vector2(uv.Right, uv.Top), color);
    }

    /// Adds all of another list that was made for the same size, with its clips.
    public void Append(DrawList other)
    {
        Reserve(other.VertexCount, other.IndexCount);
        Span<byte> slots = stackalloc byte[TextureSlots];
        for (var i = 0; i < other.CallCount; i++)
        {
            ref readonly var call = ref other._calls[i];
            if (call.IndexCount == 0) continue;
            if (CallCount == 0 || _calls[CallCount - 1].Clip != call.Clip || !HasRoom(call)) OpenCall(call.Clip);
            var moved = false;
            for (var slot = 0; slot < call.TextureCount; slot++)
            {
                slots[slot] = (byte)SlotOf(call.Textures[slot]!);
                moved |= slots[slot] != slot;
            }

            var end = i + 1 < other.CallCount ? other._calls[i + 1].FirstVertex : other.VertexCount;
            var vertices = _vertices.AsSpan(VertexCount, end - call.FirstVertex);
            other._vertices.AsSpan(call.FirstVertex, vertices.Length).CopyTo(vertices);
            if (moved)
                foreach (ref var vertex in vertices) vertex.Slot = slots[vertex.Slot];

            var shift = VertexCount - call.FirstVertex;
            var from = other._indices.AsSpan(call.FirstIndex, call.IndexCount);
            var to = _indices.AsSpan(IndexCount, call.IndexCount);
            for (var index = 0; index < from.Length; index++) to[index] = from[index] + shift;
            VertexCount += vertices.Length;
            IndexCount += from.Length;
            _calls[CallCount - 1].IndexCount += from.Length;
        }
        if (CallCount > 0 && _calls[CallCount - 1].Clip != Clip) OpenCall(Clip);
    }

    private bool HasRoom(in Call call)
    {
        ref readonly var last = ref _calls[CallCount - 1];
        var needed = last.TextureCount;
        for (var i = 0; i < call.TextureCount; i++)
        {
            var known = false;
            for (var slot = 0; slot < last.TextureCount; slot++) known |= ReferenceEquals(last.Textures[slot], call.Textures[i]);
            if (!known) needed++;
        }
        return needed <= TextureSlots;
    }

    private void Reserve(int vertices, int indices)
    {
        if (VertexCount + vertices > _vertices.Length) Array.Resize(ref _vertices, Math.Max(_vertices.Length * 2, VertexCount + vertices));
        if (IndexCount + indices > _indices.Length) Array.Resize(ref _indices, Math.Max(_indices.Length * 2, IndexCount + indices));
    }

    private Area? Clip => _clips.Count > 0 ? _clips[^1] : null;

    private void OpenCall(Area? clip)
    {
        if (CallCount > 0 && _calls[CallCount - 1].IndexCount == 0) CallCount--;
        if (CallCount == _calls.Length) Array.Resize(ref _calls, CallCount * 2);
        _calls[CallCount++] = new Call { FirstVertex = VertexCount, FirstIndex = IndexCount, Clip = clip };
    }

    private int SlotOf(Texture texture)
    {
        if (CallCount == 0) OpenCall(Clip);
        ref var call = ref _calls[CallCount - 1];
        for (var i = 0; i < call.TextureCount; i++)
            if (ReferenceEquals(call.Textures[i], texture)) return i;
        if (call.TextureCount == TextureSlots)
        {
            OpenCall(Clip);
            call = ref _calls[CallCount - 1];
        }
        call.Textures[call.TextureCount] = texture;
        return call.TextureCount++;
    }
}
