using System.Numerics;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Engine;

/// <summary>Sends draw lists and textures to the graphics card.</summary>
internal sealed unsafe class GlRenderer : IDisposable
{
    // Buffers that frames fill in turn: the graphics card may still read the last ones. A renderer in software needs only one, since it has
    // read the vertices when a call returns.
    private const int BuffersOnCard = 3;

    // Bytes that a renderer in software keeps for each call until it has finished it, roughly.
    private const int CallBytes = 50 << 10;

    // Bytes that a renderer in software keeps for each triangle until it has finished it, roughly.
    private const int TriangleBytes = 500;

    // When its unfinished calls keep this many bytes, a renderer in software must finish them. From 36 MB on it would take a second block
    // of memory, which keeps all textures that were drawn. Finishing earlier makes no frame slower.
    private const int MaxWaitingBytes = 12 << 20;

    // Index of the first vertex attribute that holds a veil, which is a colour mixed over all that is drawn, such as haze. These attributes
    // are the same for all vertices.
    private const int FirstVeilAttribute = 4;

    // How many vertex attributes describe one veil.
    private const int AttributesPerVeil = 3;

    // Most indices in a call of which a renderer in software still recognises the rectangles, which it draws faster. Divisible by six, for
    // the two triangles of a rectangle.
    private const int MaxIndices = 1020;

    private readonly StreamBuffer[] _buffers;
    private readonly DrawShader _shader;
    private readonly DrawRuns _runs;
    private readonly uint _transparent;

    private readonly ShaderRehearsal _rehearsal;
    private readonly CardDepth _depth = new();
    private readonly PaintedTextures _painted = new();

    // Both are null with a graphics card.
    private readonly SoftwareSurface? _surface;
    private readonly PictureChanges? _changes;
    private int _turn,
        _waitingBytes;

    public GlRenderer(string contentFolder)
    {
        var isSoftware = DrawsInSoftware();
        _shader = new DrawShader(contentFolder, isUpsideDown: isSoftware);
        _runs = new DrawRuns(bySize: isSoftware);
        _buffers = [.. Enumerable.Range(0, isSoftware ? 1 : BuffersOnCard).Select(static _ => new StreamBuffer())];
        var transparent = 0u;
        _transparent = Rlgl.LoadTexture(&transparent, 1, 1, PixelFormat.UncompressedR8G8B8A8, 1);
        if (isSoftware)
        {
            _shader.CompileAll();
            _surface = new SoftwareSurface();
            _changes = new PictureChanges();
        }
        Textures = new GlTextures(isSoftware);
        _rehearsal = new ShaderRehearsal(this);
        Textures.BeginAside();
    }

    /// <summary>Draw calls of the last frame.</summary>
    public int Calls { get; private set; }

    public GlTextures Textures { get; }

    /// <summary>Whether there is no graphics card, so that the processor draws every pixel.</summary>
    public bool IsSoftware => _surface is not null;

    /// <summary>Requests the textures that a list needs.</summary>
    public static void Need(DrawList list)
    {
        foreach (ref readonly var call in list.Calls)
            for (var slot = 0; slot < call.TextureCount; slot++)
                call.Textures[slot]!.Source?.Use();
    }

    /// <summary>Requests the textures that a list needs, in the sizes in which they will be drawn.</summary>
    public void NeedSizes(DrawList list)
    {
        Need(list);
        if (_surface is null)
            return;
        foreach (ref readonly var call in list.Calls)
        foreach (ref readonly var run in _runs.Cut(list, call))
            run.NeedSize(call);
    }

    /// <summary>
    /// Requests the textures that a list needs. False while any is missing. At first, a smaller mip level may stand in for a full size.
    /// </summary>
    public bool HasPictures(DrawList list)
    {
        NeedSizes(list);
        foreach (ref readonly var call in list.Calls)
            for (var slot = 0; slot < call.TextureCount; slot++)
                if (call.Textures[slot]!.Source is { IsThere: false })
                    return false;
        return true;
    }

    public void Draw(DrawList list, Color background)
    {
        Need(list);
        Finish();
        _surface?.Begin((int)list.Size.X, (int)list.Size.Y);
        Begin(list, background);
        Calls = 0;
        if (_changes is null)
            DrawOnCard(list);
        else
            DrawChanges(list, background, _changes);
        if (list.IndexCount > 0 && _rehearsal.TakeNext(out var unseen, out var part))
        {
            Clip(list, default(Area));
            Draw(unseen, part);
        }
        End();
        _surface?.Show();
        // A graphics card begins to draw now. Meanwhile the game may collect garbage, before the picture is shown.
        if (_surface is null)
            OpenGl.Flush();
    }

    /// <summary>Draws a list on a texture of the list's size, or on a part of the texture. See `Texture.Paint`.</summary>
    public bool Paint(Texture texture, DrawList list, Color background, Area? part)
    {
        Need(list);
        if (texture.Handle == 0)
            Textures.MakePainted(texture);
        _painted.Begin(texture);
        Begin(list, texture.IsSolid ? background : default);
        var isWhole = !Clip(list, part) || DrawAll(list);
        End();
        PaintedTextures.End();
        Finish();
        return isWhole;
    }

    private static void Begin(DrawList list, Color background)
    {
        // Set anew each time, since a tool or a test may have drawn through the drawing library.
        Rlgl.DisableBackfaceCulling();
        Rlgl.DisableDepthTest();
        Rlgl.EnableColorBlend();
        OpenGl.Blend(OpenGl.One, OpenGl.OneMinusSourceAlpha);
        Rlgl.Viewport(0, 0, (int)list.Size.X, (int)list.Size.Y);
        Rlgl.DisableScissorTest();
        Rlgl.ClearColor(Part(background.R), Part(background.G), Part(background.B), Part(background.A));
        SetVeils([], list.Size.Y);

        static byte Part(float value) => (byte)(Math.Clamp(value, 0, 1) * 255 + 0.5f);
    }

    private static void SetVeils(ReadOnlySpan<Veil> veils, float height)
    {
        for (var i = 0; i < DrawList.MostVeils; i++)
        {
            var veil = i < veils.Length ? veils[i] : new Veil { To = 1 };
            var place = FirstVeilAttribute + i * AttributesPerVeil;
            SetForAll(place, veil.Lower);
            SetForAll(place + 1, veil.Upper);
            SetForAll(place + 2, new Vector4(veil.From, veil.To, height, 0));
        }
    }

    private static void SetForAll(int place, Vector4 value) =>
        Rlgl.SetVertexAttributeDefault(place, &value, (int)ShaderAttributeDataType.Vec4, 4);

    private static void End()
    {
        Rlgl.DisableScissorTest();
        Rlgl.DisableVertexArray();
        Rlgl.DisableShader();
        Rlgl.ActiveTextureSlot(0);
    }

    /// <summary>The uv area that shows a painted texture upright. A graphics card keeps its rows from the lowest to the highest.</summary>
    public Area UprightUv => _surface is null ? new Area(0, 1, 1, -1) : new Area(0, 0, 1, 1);

    /// <summary>Copies the frame that the window showed last into a texture of the same size. `last` must be that frame's list.</summary>
    public void Keep(DrawList last, Color background, Texture into)
    {
        into.Touch();
        if (_surface is not null)
        {
            Textures.TakePicture(into, _surface);
            _changes?.Forget();
            return;
        }
        // A graphics card does not keep the picture that it has shown, so the same triangles are drawn once more.
        Draw(last, background);
        Textures.Make(into, []);
        OpenGl.CopyIntoTexture(OpenGl.Texture2D, 0, 0, 0, 0, 0, into.Width, into.Height);
    }

    private bool DrawAll(DrawList list)
    {
        var isWhole = true;
        if (!list.GoesOn)
            OpenGl.Clear(OpenGl.ColourBuffer);
        Fill(list.Vertices, list.Indices);
        for (var i = 0; i < list.CallCount; i++)
        {
            ref readonly var call = ref list.Calls[i];
            if (call.IndexCount == 0 || !Clip(list, call.Clip))
                continue;
            SetVeils(i < list.VeiledCalls ? list.Veils : [], list.Size.Y);
            foreach (ref readonly var run in _runs.Cut(list, call))
            {
                isWhole &= run.NeedSize(call);
                Draw(call, run);
            }
        }
        return isWhole;
    }

    private void DrawOnCard(DrawList list)
    {
        OpenGl.Clear(OpenGl.ColourBuffer);
        Fill(list.Vertices, list.Indices);
        _depth.Begin(list);
        for (var i = 0; i < list.CallCount; i++)
        {
            ref readonly var call = ref list.Calls[i];
            if (call.IndexCount == 0 || !Clip(list, call.Clip))
                continue;
            SetVeils(i < list.VeiledCalls ? list.Veils : [], list.Size.Y);
            foreach (var run in _runs.Cut(list, call))
                for (var (first, end) = (run.FirstIndex, run.FirstIndex + run.IndexCount); first < end; )
                {
                    var count = _depth.Take(first, end - first);
                    Draw(call, run with { FirstIndex = first, IndexCount = count });
                    first += count;
                }
        }
        CardDepth.End();
    }

    private void DrawChanges(DrawList list, Color background, PictureChanges changes)
    {
        changes.Find(list, background);
        // The buffer must hold a triangle even where nothing has changed, since `ShaderRehearsal` draws the first one.
        Fill(list.Vertices, changes.Indices.IsEmpty ? list.Indices : changes.Indices);
        foreach (var (call, run, clip) in changes.Parts)
        {
            if (!Clip(list, clip))
                continue;
            if (run.IndexCount == 0)
                OpenGl.Clear(OpenGl.ColourBuffer);
            else
                Draw(list.Calls[call], run);
        }
    }

    private void Fill(ReadOnlySpan<DrawVertex> vertices, ReadOnlySpan<int> indices)
    {
        _turn = (_turn + 1) % _buffers.Length;
        _buffers[_turn].Fill(vertices, indices);
    }

    /// <summary>Loads the shader's files again, after they have changed.</summary>
    public void ReloadShader()
    {
        _shader.Reload();
        _changes?.Forget();
    }

    // Limits drawing to an area; null removes the limit. False when the area has no pixel.
    private bool Clip(DrawList list, Area? area)
    {
        if (area is not { } clip)
        {
            Rlgl.DisableScissorTest();
            return true;
        }
        var min = Vector2.Clamp(clip.Min, Vector2.Zero, list.Size);
        var max = Vector2.Clamp(clip.Max, Vector2.Zero, list.Size);
        var (left, bottom) = ((int)MathF.Round(min.X), (int)MathF.Round(min.Y));
        var (right, top) = ((int)MathF.Round(max.X), (int)MathF.Round(max.Y));
        Rlgl.EnableScissorTest();
        Rlgl.Scissor(left, _surface is null ? bottom : (int)list.Size.Y - top, right - left, top - bottom);
        return right > left && top > bottom;
    }

    private static bool DrawsInSoftware()
    {
        string[] signs = ["llvmpipe", "softpipe", "software", "swiftshader", "basic render"];
        return signs.Any(static sign => OpenGl.RendererName.Contains(sign, StringComparison.OrdinalIgnoreCase));
    }

    private void Draw(in DrawList.Call call, in DrawRun run)
    {
        if (run.Slot == DrawRun.Mixed)
        {
            // A graphics card has one variant of the shader for any number of textures above one.
            _shader.Use(_surface is null ? DrawList.TextureSlots : call.TextureCount, run.Shading);
            for (var slot = call.TextureCount - 1; slot >= 0; slot--)
                Bind(slot, call.Textures[slot]!);
        }
        else if (_surface is not null && ReferenceEquals(call.Textures[run.Slot], Texture.White))
            _shader.Use(0, run.Shading == Shading.Picture ? Shading.Plain : run.Shading);
        else
        {
            // Land that reads its texture in two sizes counts as two textures.
            _shader.Use(run is { Shading: Shading.Grass or Shading.Bare, Copy: null } ? 2 : 1, run.Shading);
            // Reading only the nearest pixel takes half the time. Grass has no edges that would show the difference.
            var isSharp = run is { Copy: not null, Shading: Shading.Grass };
            Bind(0, call.Textures[run.Slot]!, run.Copy, isSharp);
        }
        // Opaque triangles need not be blended with what lies below.
        var isSolid = run.Shading is Shading.Grass or Shading.ClosedClouds || run.Slot != DrawRun.Mixed && call.Textures[run.Slot]!.IsSolid;
        if (isSolid)
            Rlgl.DisableColorBlend();
        // Divides a long call for a renderer in software, which would not recognise the rectangles in it.
        var most = _surface is null || run.Shading >= Shading.Grass ? run.IndexCount : MaxIndices;
        for (var first = 0; first < run.IndexCount; first += most)
            OpenGl.DrawElements(
                OpenGl.Triangles,
                Math.Min(most, run.IndexCount - first),
                OpenGl.UnsignedInt,
                (run.FirstIndex + first) * sizeof(int)
            );
        if (isSolid)
            Rlgl.EnableColorBlend();
        Calls++;
        _waitingBytes += CallBytes + run.IndexCount / 3 * TriangleBytes;
        if (_waitingBytes > MaxWaitingBytes)
            Finish();
    }

    // Waits until a renderer in software has drawn everything. It would otherwise work on several pictures at once, and keep memory for
    // each.
    private void Finish()
    {
        if (_surface is not null)
            OpenGl.Finish();
        _waitingBytes = 0;
    }

    private void Bind(int slot, Texture texture, int? copy = null, bool isSharp = false)
    {
        Rlgl.ActiveTextureSlot(slot);
        if (texture.IsWhole && copy > 0 && texture.Copies.Length > 0)
        {
            Rlgl.EnableTexture(texture.Copies[copy.Value - 1]);
            return;
        }
        Rlgl.EnableTexture(texture.IsWhole ? texture.Handle : _transparent);
        if (!texture.IsWhole || texture.Copies.Length > 0 || texture.Reading == (copy, isSharp))
            return;
        texture.Reading = (copy, isSharp);
        var filter = isSharp ? OpenGl.Nearest : OpenGl.Linear;
        OpenGl.TextureParameter(OpenGl.Texture2D, OpenGl.MagFilter, filter);
        OpenGl.TextureParameter(OpenGl.Texture2D, OpenGl.BaseLevel, copy ?? 0);
        OpenGl.TextureParameter(OpenGl.Texture2D, OpenGl.MinFilter, copy is null ? OpenGl.LinearMipmapNearest : filter);
    }

    public void Dispose()
    {
        foreach (var buffer in _buffers)
            buffer.Dispose();
        _shader.Dispose();
        _rehearsal.Dispose();
        _surface?.Dispose();
        Textures.Dispose();
        _painted.Dispose();
        Rlgl.UnloadTexture(_transparent);
    }
}
