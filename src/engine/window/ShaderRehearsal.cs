namespace Engine;

/// <summary>
/// Draws with every shader once while the game loads, one in each frame. A graphics card's driver compiles each shader when it is first
/// used. A renderer in software even does so for each kind of texture, which holds up the frame by some 30 ms.
/// </summary>
internal sealed class ShaderRehearsal : IDisposable
{
    // One texture of each kind for which a renderer in software compiles the shaders anew. Kinds differ in format, mip levels, repeating,
    // whether the sides are powers of two, and whether the texture is solid, and so drawn without blending.
    private readonly Texture _picture = new(12, 12),
        _page = new(12, 12) { BlueFirst = true },
        _text = new(16, 16, TextureFormat.Cover),
        _ground = new(16, 16, filter: TextureFilter.Mipmapped) { Repeats = true },
        _dash = new(16, 16, TextureFormat.Cover, TextureFilter.Mipmapped) { Repeats = true },
        _painted = new(12, 12) { IsSolid = true };

    private readonly (Texture Texture, DrawRun Run)[] _parts;
    private readonly bool _isSoftware;
    private int _next;
    private bool _isOver;

    public ShaderRehearsal(GlRenderer renderer)
    {
        foreach (var texture in (ReadOnlySpan<Texture>)[_picture, _page, _text, _ground, _dash])
            renderer.Textures.SetTexture(texture, 0, 0, texture.Width, texture.Height, new byte[texture.Width * texture.Height * 4]);
        _isSoftware = renderer.IsSoftware;
        if (!_isSoftware)
        {
            _parts =
            [
                Mixed(Shading.Plain),
                Part(_picture, Shading.Plain),
                Part(_ground, Shading.Grass),
                Part(_ground, Shading.Bare),
                Mixed(Shading.Banner),
                Mixed(Shading.Effects),
                Part(_picture, Shading.Banner),
                Part(_picture, Shading.Effects),
                Part(_ground, Shading.Clouds),
                Part(_ground, Shading.ClosedClouds),
                Part(_ground, Shading.MoonlitClouds),
                Mixed(Shading.Dissolving),
                Part(_picture, Shading.Dissolving),
            ];
            return;
        }
        renderer.Textures.MakePainted(_painted);
        // The shaders stand in the order in which the game needs them.
        _parts =
        [
            Part(_text, Shading.Picture),
            Part(_text, Shading.Plain),
            Part(_picture, Shading.Picture),
            Part(_picture, Shading.Plain),
            Part(Texture.White, Shading.Plain),
            Part(_ground, Shading.Grass, copy: 0),
            Part(_ground, Shading.Bare, copy: 0),
            Part(_ground, Shading.Grass),
            Part(_ground, Shading.Bare),
            Part(_page, Shading.Picture),
            Part(_page, Shading.Plain),
            Part(_page, Shading.Banner),
            Part(_page, Shading.Effects),
            Part(_ground, Shading.Picture, copy: 0),
            Part(_ground, Shading.Plain, copy: 0),
            Part(_ground, Shading.Picture),
            Part(_ground, Shading.Plain),
            Part(_picture, Shading.Effects),
            Part(_ground, Shading.Clouds, copy: 0),
            Part(_ground, Shading.Clouds),
            Part(_ground, Shading.ClosedClouds, copy: 0),
            Part(_ground, Shading.ClosedClouds),
            Part(_ground, Shading.MoonlitClouds, copy: 0),
            Part(_ground, Shading.MoonlitClouds),
            Part(_dash, Shading.Plain, copy: 0),
            Part(_page, Shading.Dissolving),
            Part(_painted, Shading.Picture),
        ];
    }

    /// <summary>Returns a call with one triangle, to be drawn unseen, for the next shader and texture. False after the last.</summary>
    public bool TakeNext(out DrawList.Call call, out DrawRun run)
    {
        (call, run) = (default, default);
        if (_next == _parts.Length)
        {
            if (_isOver)
                return false;
            _isOver = true;
            if (_isSoftware)
                OpenGl.ReleaseShaderCompiler();
            return false;
        }
        (call.Textures[0], run) = _parts[_next++];
        call.TextureCount = 1;
        return true;
    }

    private (Texture, DrawRun) Mixed(Shading shading) => (_picture, new DrawRun(0, 3, DrawRun.Mixed, shading, 0));

    private static (Texture, DrawRun) Part(Texture texture, Shading shading, int? copy = null) =>
        (texture, new DrawRun(0, 3, 0, shading, 0) { Copy = copy });

    public void Dispose()
    {
        foreach (var texture in (ReadOnlySpan<Texture>)[_picture, _page, _text, _ground, _dash, _painted])
            texture.Dispose();
    }
}
