using System.Text;
using Raylib_cs;

namespace Engine;

/// <summary>
/// The shader for all draw lists. It has variants for 0, 1, 2, 4 and 8 textures a call, each with every `Shading`, since most calls need
/// little of it. A variant is compiled when it is first used. A graphics card uses few of them, since each takes its driver some
/// milliseconds.
/// </summary>
/// <param name="isUpsideDown">Whether everything is drawn upside down; see `SoftwareSurface`.</param>
internal sealed unsafe class DrawShader(string contentFolder, bool isUpsideDown) : IDisposable
{
    private const int UniformInt = 4;
    private const int Shadings = (int)Shading.ClosedClouds + 1;

    private readonly uint[] _programs = new uint[Shadings * (DrawList.TextureSlots + 1)];
    private (string Vertex, string Fragment) _texts = Read(contentFolder);

    public void Use(int textures, Shading shading)
    {
        var slots = textures switch
        {
            <= 2 => textures,
            <= 4 => 4,
            _ => DrawList.TextureSlots,
        };
        ref var program = ref _programs[slots * Shadings + (int)shading];
        if (program == 0)
            program = Compile(slots, shading);
        if (program == 0)
        {
            // If a file in the content folder is broken, the engine's own shader takes its place, so that the player still sees a picture.
            _texts = Read("");
            Dispose();
            program = Compile(slots, shading);
        }
        Rlgl.EnableShader(program);
    }

    /// <summary>Compiles the few variants that a renderer in software uses. Each takes about a megabyte of memory.</summary>
    public void CompileAll()
    {
        Use(0, Shading.Plain);
        for (var shading = Shading.Picture; shading <= Shading.ClosedClouds; shading++)
            Use(1, shading);
        Use(2, Shading.Grass);
        Use(2, Shading.Bare);
    }

    /// <summary>Loads changed files. While they are broken, the last good ones stay in use.</summary>
    public void Reload()
    {
        var good = _texts;
        _texts = Read(contentFolder);
        var tried = Compile(DrawList.TextureSlots, Shading.Dissolving);
        if (tried == 0)
        {
            _texts = good;
            return;
        }
        Dispose();
        Rlgl.UnloadShaderProgram(tried);
    }

    private uint Compile(int slots, Shading shading)
    {
        var program = 0u;
        var start =
            $"#version 330\n#define TEXTURES {slots}\n#define SHADING {(int)shading}\n#define UP {(isUpsideDown ? -1 : 1)}.0\n#define CARD {(isUpsideDown ? 0 : 1)}\n#line 2";
        fixed (
            byte* vertex = Text(_texts.Vertex.Replace("#version 330", start)),
                fragment = Text(_texts.Fragment.Replace("#version 330", start))
        )
        {
            // Compiled step by step: the drawing library would replace a shader that fails by its default one.
            WindowLog.ShaderFault = "";
            var first = Rlgl.CompileShader((sbyte*)vertex, 0x8B31);
            if (first == 0)
                return Fail("draw.vert");
            var second = Rlgl.CompileShader((sbyte*)fragment, 0x8B30);
            if (second == 0)
                return Fail("draw.frag");
            program = Rlgl.LoadShaderProgram(first, second);
            if (program == 0)
                return Fail("draw.vert with draw.frag");
            // A renderer in software would keep half a megabyte for each of these two parts.
            if (isUpsideDown)
                foreach (var part in (ReadOnlySpan<uint>)[first, second])
                {
                    OpenGl.DetachShader(program, part);
                    OpenGl.DeleteShader(part);
                }
        }
        Rlgl.EnableShader(program);
        var numbers = stackalloc int[DrawList.TextureSlots];
        for (var i = 0; i < slots; i++)
            numbers[i] = i;
        if (slots == 0)
            return program;
        fixed (byte* name = "textures"u8)
            Rlgl.SetUniform(Rlgl.GetLocationUniform(program, (sbyte*)name), numbers, UniformInt, slots);
        return program;
    }

    private static byte[] Text(string text) => Encoding.UTF8.GetBytes(text + "\0");

    // Logs the driver's message, which begins with the line's number, after the file's name.
    private uint Fail(string file)
    {
        Log.Error($"{Path.Combine(contentFolder, "shaders", file)}: {WindowLog.ShaderFault}");
        return 0;
    }

    // Reads the files in the content folder, or the engine's own where there are none.
    private static (string Vertex, string Fragment) Read(string contentFolder)
    {
        return (One("draw.vert"), One("draw.frag"));

        string One(string file)
        {
            var path = Path.Combine(contentFolder, "shaders", file);
            if (contentFolder.Length > 0 && File.Exists(path))
                return File.ReadAllText(path);
            using var reader = new StreamReader(typeof(DrawShader).Assembly.GetManifestResourceStream("shaders/" + file)!);
            return reader.ReadToEnd();
        }
    }

    public void Dispose()
    {
        for (var i = 0; i < _programs.Length; i++)
        {
            if (_programs[i] != 0)
                Rlgl.UnloadShaderProgram(_programs[i]);
            _programs[i] = 0;
        }
    }
}
