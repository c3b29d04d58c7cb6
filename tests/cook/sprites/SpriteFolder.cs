using Cook;
using Cook.Sprites;
using Engine;

namespace Tests.Cook.Sprites;

/// <summary>A content folder of its own with the drawings that a test writes into it.</summary>
public sealed class SpriteFolder : IDisposable
{
    private readonly string _root = Directory.CreateTempSubdirectory("sprites").FullName;

    public SpriteFolder() =>
        Write("colours.xml", """<Colours ink="#1d2433" clay="#c86a4a" cell="40"><Set name="stone" wall="#d8d9de" /></Colours>""");

    /// <summary>Writes `content/sprites/path`; a drawing may leave out its root element.</summary>
    public void Write(string path, string text)
    {
        var file = Path.Combine(_root, "content", "sprites", path);
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        if (path.EndsWith(".svg") && !text.StartsWith("<svg"))
            text = Svg("width='10' height='10'", text);
        File.WriteAllText(file, text);
    }

    public static string Svg(string root, string body) => $"<svg xmlns='http://www.w3.org/2000/svg' {root}>\n{body}</svg>";

    /// <summary>What a run finds wrong, as "file:line: cause" with the bare file name.</summary>
    public string[] Cook()
    {
        var cooking = new Cooking(Path.Combine(_root, "content"), Path.Combine(_root, "out"));
        new SpriteStep().Run(cooking);
        return [.. cooking.Findings.Select(finding => (finding with { File = Path.GetFileName(finding.File) }).ToString())];
    }

    public string PathOf(string atlas) => Path.Combine(_root, "out", "atlas", atlas + ".atlas");

    public AtlasFile Atlas(string name)
    {
        using var stream = File.OpenRead(PathOf(name));
        return AtlasFile.Read(stream);
    }

    /// <summary>
    /// The pixel at a place of the drawing, in units, as RGBA in hexadecimal digits; transparent where nothing is stored.
    /// </summary>
    public string Pixel(string atlas, string name, int x, int y)
    {
        using var stream = File.OpenRead(PathOf(atlas));
        var file = AtlasFile.Read(stream);
        var sprite = file.Sprites.Single(sprite => sprite.Name == name);
        var left = (int)((x - sprite.Offset.X) * sprite.Scale);
        var top = (int)((y - sprite.Offset.Y) * sprite.Scale);
        if (left < 0 || top < 0 || left >= sprite.Width || top >= sprite.Height)
            return "00000000";
        var page = file.Pages[sprite.Page];
        var pixels = new byte[page.Width * page.Height * 4];
        file.ReadPixels(stream, sprite.Page, pixels);
        return Convert.ToHexStringLower(pixels, ((sprite.Y + top) * page.Width + sprite.X + left) * 4, 4);
    }

    public void Dispose() => Directory.Delete(_root, recursive: true);
}
