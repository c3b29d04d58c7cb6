using System.Numerics;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Engine;

/// <summary>Sends draw lists and textures to the graphics card.</summary>
internal sealed unsafe class GlRenderer : IDisposable
{
    // While the card still reads one buffer, the next frame fills another. In software a call has read its corners when it returns.
    private const int TurnsOnCard = 3;
    private const int VertexBytes = 32;

    // To give so much back to the system takes milliseconds, which another thread has.
    private const long MuchMemory = 1 << 20;

    // Less is not worth fetching a page's full size anew.
    private const long SomeMemory = 1 << 18;

    // Roughly what a renderer in software keeps for each call and each triangle until it has finished them. It keeps that room for the next
    // picture, and from 36 MB on takes a second one, which holds on to all textures that were drawn there. To finish earlier makes no frame slower.
    private const int CallBytes = 50 << 10,
        TriangleBytes = 500,
        MostWaitingBytes = 12 << 20;

    // What the shader for a graphics card gets beside the corners, the same for all of them.
    private const int FirstVeil = 4,
        VeilParts = 3;

    // A multiple of six, two triangles.
    private const int MostIndices = 1020;

    private readonly StreamBuffer[] _buffers;
    private readonly DrawShader _shader;
    private readonly DrawRuns _runs;
    private readonly uint _nothing;

    private readonly ShaderRehearsal _rehearsal;
    private readonly CardDepth _depth = new();
    private readonly PaintedTextures _painted = new();

    // All are null with a graphics card.
    private readonly SoftwareSurface? _surface;
    private readonly PictureChanges? _changes;
    private readonly SideContext? _side;
    private long _pictureBytes;
    private int _turn,
        _waitingBytes;

    public GlRenderer(string contentFolder)
    {
        var isSoftware = DrawsInSoftware();
        _shader = new DrawShader(contentFolder, isUpsideDown: isSoftware);
        _runs = new DrawRuns(bySize: isSoftware);
        _buffers = [.. Enumerable.Range(0, isSoftware ? 1 : TurnsOnCard).Select(static _ => new StreamBuffer())];
        var transparent = 0u;
        _nothing = Rlgl.LoadTexture(&transparent, 1, 1, PixelFormat.UncompressedR8G8B8A8, 1);
        if (isSoftware)
        {
            _shader.CompileAll();
            _surface = new SoftwareSurface();
            _changes = new PictureChanges();
        }
        _rehearsal = new ShaderRehearsal(this);
        if (isSoftware)
            _side = SideContext.Open();
    }

    /// <summary>Draw calls of the last frame.</summary>
    public int Calls { get; private set; }

    public long PictureBytes => _pictureBytes;

    /// <summary>There is no graphics card: each pixel is paid for with the processor's time.</summary>
    public bool IsSoftware => _surface is not null;

    /// <summary>Fetches the pictures that a list needs.</summary>
    public static void Need(DrawList list)
    {
        foreach (ref readonly var call in list.Calls)
            for (var slot = 0; slot < call.TextureCount; slot++)
                call.Textures[slot]!.Source?.Use();
    }

    /// <summary>The same in the sizes in which they will be drawn.</summary>
    public void NeedSizes(DrawList list)
    {
        Need(list);
        if (_surface is null)
            return;
        foreach (ref readonly var call in list.Calls)
        foreach (ref readonly var run in _runs.Cut(list, call))
            run.NeedSize(call);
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
        // Garbage may be looked for before the picture is shown, and a graphics card draws meanwhile.
        if (_surface is null)
            OpenGl.Flush();
    }

    /// <summary>Draws a list on a texture of its size, or on a part of that. See `Texture.Paint`.</summary>
    public bool Paint(Texture texture, DrawList list, Color background, Area? part)
    {
        Need(list);
        if (texture.Handle == 0)
            MakePainted(texture);
        _painted.Begin(texture);
        Begin(list, texture.IsSolid ? background : default);
        var isWhole = !Clip(list, part) || DrawAll(list);
        End();
        PaintedTextures.End();
        Finish();
        return isWhole;
    }

    /// <summary>Gives a texture room to draw on.</summary>
    public void MakePainted(Texture texture)
    {
        texture.Handle = PaintedTextures.Make(texture.Width, texture.Height);
        Interlocked.Add(ref _pictureBytes, texture.Bytes);
    }

    private static void Begin(DrawList list, Color background)
    {
        // Each time anew: a tool or a test may have drawn with the library's own means.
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
            var place = FirstVeil + i * VeilParts;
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

    /// <summary>The uv area that shows upright what was drawn: a window's own rows begin with the lowest.</summary>
    public Area UprightUv => _surface is null ? new Area(0, 1, 1, -1) : new Area(0, 0, 1, 1);

    /// <summary>Puts the last picture into a new texture of its size.</summary>
    public void Keep(DrawList last, Color background, Texture into)
    {
        into.Touch();
        if (_surface is not null)
        {
            into.Handle = _surface.GiveAway(_side);
            Interlocked.Add(ref _pictureBytes, into.Bytes);
            _changes?.Forget();
            return;
        }
        // What was shown by a graphics card is gone, so the same triangles are drawn once more.
        Draw(last, background);
        Make(into, []);
        OpenGl.CopyIntoTexture(OpenGl.Texture2D, 0, 0, 0, 0, 0, into.Width, into.Height);
    }

    private bool DrawAll(DrawList list)
    {
        var isWhole = true;
        OpenGl.Clear(OpenGl.ColourBuffer);
        Fill(list.Vertices, list.Indices);
        foreach (ref readonly var call in list.Calls)
            if (call.IndexCount > 0 && Clip(list, call.Clip))
                foreach (ref readonly var run in _runs.Cut(list, call))
                {
                    isWhole &= run.NeedSize(call);
                    Draw(call, run);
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
        // The rehearsal needs a triangle even where nothing has changed.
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

    /// <summary>The shader's files have changed.</summary>
    public void ReloadShader()
    {
        _shader.Reload();
        _changes?.Forget();
    }

    /// <summary>Only the area (everything when null) is drawn on from now on. False when it has no pixel.</summary>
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
            // A card has one shader for any number of textures above one.
            _shader.Use(_surface is null ? DrawList.TextureSlots : call.TextureCount, run.Shading);
            for (var slot = call.TextureCount - 1; slot >= 0; slot--)
                Bind(slot, call.Textures[slot]!);
        }
        else if (_surface is not null && ReferenceEquals(call.Textures[run.Slot], Texture.White))
            _shader.Use(0, run.Shading == Shading.Picture ? Shading.Plain : run.Shading);
        else
        {
            // Land in two sizes counts as two textures.
            _shader.Use(run is { Shading: Shading.Grass or Shading.Bare, Copy: null } ? 2 : 1, run.Shading);
            // The nearest pixel is read in half the time, and grass has no edges that would show it.
            var isSharp = run is { Copy: not null, Shading: Shading.Grass };
            Bind(0, call.Textures[run.Slot]!, run.Copy, isSharp);
        }
        // Nothing needs to be read back from below what is solid.
        var isSolid = run.Shading is Shading.Grass or Shading.ClosedClouds || run.Slot != DrawRun.Mixed && call.Textures[run.Slot]!.IsSolid;
        if (isSolid)
            Rlgl.DisableColorBlend();
        // In software each part is at most so long that the renderer still finds the rectangles in it.
        var most = _surface is null || run.Shading >= Shading.Grass ? run.IndexCount : MostIndices;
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
        if (_waitingBytes > MostWaitingBytes)
            Finish();
    }

    // A renderer in software keeps the room of each picture that it works at beside others: so it finishes one before the next.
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
        Rlgl.EnableTexture(texture.IsWhole ? texture.Handle : _nothing);
        if (!texture.IsWhole || texture.Copies.Length > 0 || texture.Reading == (copy, isSharp))
            return;
        texture.Reading = (copy, isSharp);
        var filter = isSharp ? OpenGl.Nearest : OpenGl.Linear;
        OpenGl.TextureParameter(OpenGl.Texture2D, OpenGl.MagFilter, filter);
        OpenGl.TextureParameter(OpenGl.Texture2D, OpenGl.BaseLevel, copy ?? 0);
        OpenGl.TextureParameter(OpenGl.Texture2D, OpenGl.MinFilter, copy is null ? OpenGl.LinearMipmapNearest : filter);
    }

    public void SetTexture(Texture texture, int x, int y, int width, int height, ReadOnlySpan<byte> pixels)
    {
        if (texture.Handle == 0)
        {
            // What is filled from its first row on needs nothing to stand on.
            var covers = x == 0 && y == 0 && width == texture.Width;
            Make(texture, covers ? [] : new byte[texture.Width * texture.Height * texture.PixelBytes]);
        }
        SetCopies(texture, x, y, width, height, pixels);
    }

    /// <summary>
    /// Brings rows of a page beside the frames: a renderer in software takes its time to make room for them and to copy them. False where
    /// that cannot be.
    /// </summary>
    public bool SetRowsAside(Texture page, PixelRows rows, PageSizes sizes) =>
        _side is not null
        && _side.Run(() =>
        {
            if (sizes == PageSizes.Full)
                AddFullSize(page, rows);
            else
            {
                if (page.Handle == 0)
                {
                    page.IsHalved = sizes == PageSizes.Smaller;
                    Make(page, []);
                }
                SetCopies(page, 0, rows.Top, rows.Width, rows.Count, rows.Bytes);
            }
            // A context keeps the memory of the texture in use, even of one that is gone.
            Rlgl.DisableTexture();
        });

    private void AddFullSize(Texture page, PixelRows rows)
    {
        if (page.ComingHandle == 0)
        {
            page.ComingHandle = Make(page, 0, []);
            Interlocked.Add(ref _pictureBytes, page.FullSizeBytes);
        }
        Rlgl.EnableTexture(page.ComingHandle);
        OpenGl.SetLevel(page, 0, 0, rows.Top, rows.Width, rows.Count, rows.Bytes);
    }

    /// <summary>Only where copies are textures of their own, and another thread can bring the full size back.</summary>
    public bool MayHalve(Texture page) => _side is not null && KeepsCopiesApart(page) && page.FullSizeBytes >= SomeMemory;

    public void EndHalved(Texture page)
    {
        if (page.ComingHandle != 0)
            (page.Handle, page.ComingHandle, page.IsHalved) = (page.ComingHandle, 0, false);
    }

    public void Halve(Texture page)
    {
        var full = page.Handle;
        (page.Handle, page.IsHalved) = (page.Copies[0], true);
        Interlocked.Add(ref _pictureBytes, -page.FullSizeBytes);
        Unload([full], page.FullSizeBytes);
    }

    public void SetRows(Texture page, PixelRows rows, int from, int count)
    {
        if (page.Handle == 0)
            Make(page, []);
        var isApart = rows.Level > 0 && page.Copies.Length > 0;
        Rlgl.EnableTexture(isApart ? page.Copies[rows.Level - 1] : page.Handle);
        var pixels = rows.Bytes.Slice(from * rows.Width * 4, count * rows.Width * 4);
        OpenGl.SetLevel(page, isApart ? 0 : rows.Level, 0, rows.Top + from, rows.Width, count, pixels);
    }

    // Each strip brings its own part of the smaller copies: asking the driver for all at once would hold up a frame.
    private static void SetCopies(Texture texture, int x, int y, int width, int height, ReadOnlySpan<byte> pixels)
    {
        if (!texture.IsHalved)
        {
            Rlgl.EnableTexture(texture.Handle);
            OpenGl.SetLevel(texture, 0, x, y, width, height, pixels);
        }
        if (texture.SmallerCopies == 0)
            return;
        // Each copy takes the room of the one before. A strip of a page takes a megabyte, which the collected heap would keep.
        var room = width / 2 * (height / 2) * texture.PixelBytes;
        var memory = NativeMemory.Alloc((nuint)room);
        for (var level = 1; level <= texture.SmallerCopies && height > 1; level++)
        {
            var halved = new Span<byte>(memory, width / 2 * (height / 2) * texture.PixelBytes);
            Pixels.Halve(pixels, width, height, texture.PixelBytes, halved);
            (width, height, y) = (width / 2, height / 2, y / 2);
            pixels = halved;
            var isApart = texture.Copies.Length > 0;
            if (isApart)
                Rlgl.EnableTexture(texture.Copies[level - 1]);
            OpenGl.SetLevel(texture, isApart ? 0 : level, 0, y, width, height, pixels);
        }
        NativeMemory.Free(memory);
    }

    // The fast way of a renderer in software always reads a texture's first level.
    private bool KeepsCopiesApart(Texture texture) => _surface is not null && texture.BlueFirst && texture.SmallerCopies > 0;

    private void Make(Texture texture, ReadOnlySpan<byte> pixels)
    {
        var isApart = KeepsCopiesApart(texture);
        var handle = texture.IsHalved ? 0 : Make(texture, isApart ? 0 : texture.SmallerCopies, pixels);
        if (isApart)
        {
            var copies = new uint[texture.SmallerCopies];
            for (var i = 0; i < copies.Length; i++)
                copies[i] = Make(texture, 0, [], i + 1);
            texture.Copies = copies;
            handle = texture.IsHalved ? copies[0] : handle;
        }
        Interlocked.Add(ref _pictureBytes, texture.Bytes);
        // Last, since the main thread may look at it meanwhile.
        (texture.Reading, texture.Handle) = (default, handle);
    }

    // With so many smaller copies in it; or one of them alone, the `first`.
    private static uint Make(Texture texture, int copies, ReadOnlySpan<byte> pixels, int first = 0)
    {
        OpenGl.MakeTexture(1, out var handle);
        Rlgl.EnableTexture(handle);
        // Before there is room for any pixel: the driver then makes room for all copies at once.
        Parameter(OpenGl.MaxLevel, copies);
        if (copies > 0)
            OpenGl.TextureFraction(OpenGl.Texture2D, OpenGl.LevelBias, CopyChoice.Sharpening);
        var smooth = copies > 0 ? OpenGl.LinearMipmapNearest : OpenGl.Linear;
        Parameter(OpenGl.MinFilter, texture.Filter == TextureFilter.Sharp ? OpenGl.Nearest : smooth);
        Parameter(OpenGl.MagFilter, texture.Filter == TextureFilter.Sharp ? OpenGl.Nearest : OpenGl.Linear);
        Parameter(OpenGl.WrapS, texture.Repeats ? OpenGl.Repeat : OpenGl.ClampToEdge);
        Parameter(OpenGl.WrapT, texture.Repeats ? OpenGl.Repeat : OpenGl.ClampToEdge);
        if (texture.Format == TextureFormat.Cover)
            foreach (var part in (ReadOnlySpan<int>)[OpenGl.SwizzleGreen, OpenGl.SwizzleBlue, OpenGl.SwizzleAlpha])
                Parameter(part, OpenGl.Red);
        for (var level = 0; level <= copies; level++)
            OpenGl.MakeLevel(texture, first + level, first > 0, level == 0 ? pixels : []);
        return handle;

        static void Parameter(int name, int value) => OpenGl.TextureParameter(OpenGl.Texture2D, name, value);
    }

    public void FreeTexture(Texture texture)
    {
        var bytes = texture.Bytes;
        Interlocked.Add(ref _pictureBytes, -bytes);
        // The largest copy of one that is halved is its handle too.
        uint[] parts = texture.IsHalved ? texture.Copies : [texture.Handle, .. texture.Copies];
        Unload(parts, bytes);
        if (texture.ComingHandle != 0)
        {
            Interlocked.Add(ref _pictureBytes, -texture.FullSizeBytes);
            Unload([texture.ComingHandle], texture.FullSizeBytes);
        }
        (texture.Copies, texture.ComingHandle, texture.IsHalved) = ([], 0, false);
    }

    private void Unload(uint[] parts, long bytes)
    {
        if (_side is not { } side || bytes < MuchMemory)
        {
            UnloadAll();
            return;
        }
        // What cannot be done there is done in this window's next frame, if there is one. In another window the numbers mean other textures.
        var loop = Runtime.Current.Loop;
        Task.Run(() =>
        {
            if (!side.Run(UnloadAll))
                loop.Post(UnloadAll);
        });

        void UnloadAll()
        {
            foreach (var part in parts)
                Rlgl.UnloadTexture(part);
        }
    }

    public void Dispose()
    {
        foreach (var buffer in _buffers)
            buffer.Dispose();
        _shader.Dispose();
        _rehearsal.Dispose();
        _surface?.Dispose();
        _side?.Dispose();
        _painted.Dispose();
        Rlgl.UnloadTexture(_nothing);
    }

    /// <summary>Vertices and indices of one frame.</summary>
    private sealed class StreamBuffer : IDisposable
    {
        private uint _array,
            _vertices,
            _indices;
        private int _vertexRoom,
            _indexRoom;
        private RecentNeed _need;

        public void Fill(ReadOnlySpan<DrawVertex> vertices, ReadOnlySpan<int> indices)
        {
            // Where little of a picture is new there are few indices, but the next may need those of all its rectangles.
            if (_need.IsFarBelow(_vertexRoom, vertices.Length) || vertices.Length > _vertexRoom || indices.Length > _indexRoom)
                MakeRoom(vertices.Length, Math.Max(indices.Length, vertices.Length / 4 * 6));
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
            _array = 0;
        }
    }
}
