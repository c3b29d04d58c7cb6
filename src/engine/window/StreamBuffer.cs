/*
 * Keeps a vertex array with one vertex and one index buffer on the graphics card, and overwrites
 * both from their start at each `Fill`. When the data does not fit, or `_need` finds the vertex
 * count far below the room, `MakeRoom` first replaces all three.
 */
using Raylib_cs;

namespace Engine;

/// <summary>The graphics card's buffers for the vertices and indices of one frame.</summary>
internal sealed unsafe class StreamBuffer : IDisposable
{
    /// <summary>
    /// Four floats, two floats and twice four bytes: 16 + 8 + 4 + 4. `DrawVertex` and the offsets
    /// in `MakeRoom` must agree with it.
    /// </summary>
    private const int VertexBytes = 32;

    private uint _array,
        _vertices,
        _indices;
    /// <summary>
    /// Counted in vertices and indices, not in bytes.
    /// </summary>
    private int _vertexRoom,
        _indexRoom;
    private RecentNeed _need;

    public void Fill(ReadOnlySpan<DrawVertex> vertices, ReadOnlySpan<int> indices)
    {
        // In software, a frame has indices only for what has changed. But the next frame may draw all rectangles, with six indices for
        // every four vertices.
        if (_need.IsFarBelow(_vertexRoom, vertices.Length) || vertices.Length > _vertexRoom || indices.Length > _indexRoom)
            MakeRoom(vertices.Length, Math.Max(indices.Length, vertices.Length / 4 * 6));
        // The binding of an index buffer belongs to the bound vertex array, so this must precede
        // the upload of indices.
        Rlgl.EnableVertexArray(_array);
        fixed (DrawVertex* data = vertices)
            Rlgl.UpdateVertexBuffer(_vertices, data, vertices.Length * VertexBytes, 0);
        fixed (int* data = indices)
            Rlgl.UpdateVertexBufferElements(_indices, data, indices.Length * sizeof(int), 0);
    }

    private void MakeRoom(int vertices, int indices)
    {
        Dispose();
        _vertexRoom = Math.Max(RecentNeed.WithSpare(vertices), 4096);
        _indexRoom = Math.Max(RecentNeed.WithSpare(indices), 8192);
        _array = Rlgl.LoadVertexArray();
        Rlgl.EnableVertexArray(_array);
        _vertices = Rlgl.LoadVertexBuffer(null, _vertexRoom * VertexBytes, true);
        _indices = Rlgl.LoadVertexBufferElement(null, _indexRoom * sizeof(int), true);
        Attribute(0, 4, OpenGl.Float, false, 0);
        Attribute(1, 2, OpenGl.Float, false, 16);
        // Normalised: a byte of 255 reaches the shader as 1, while the next attribute passes it as
        // 255.
        Attribute(2, 4, OpenGl.UnsignedByte, true, 24);
        Attribute(3, 4, OpenGl.UnsignedByte, false, 28);

        static void Attribute(uint index, int parts, int type, bool toOne, int offset)
        {
            Rlgl.SetVertexAttribute(index, parts, type, toOne, VertexBytes, offset);
            Rlgl.EnableVertexAttribute(index);
        }
    }

    public void Dispose()
    {
        if (_array == 0)
            return;
        Rlgl.UnloadVertexArray(_array);
        Rlgl.UnloadVertexBuffer(_vertices);
        Rlgl.UnloadVertexBuffer(_indices);
        // Zero marks that nothing is held, so a second call does nothing.
        _array = 0;
    }
}
