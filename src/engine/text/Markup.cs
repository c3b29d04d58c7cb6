using System.Globalization;

namespace Engine;

/// <summary>
/// Tags within a text: `&lt;color=#RRGGBB>`, also with alpha or a colour's name, `&lt;size=18>`, `&lt;s>` for struck out, `&lt;br>`. All
/// but the last end with their closing tag and can be nested. Unknown tags show as written.
/// </summary>
public static class Markup
{
    // Stands for "<" where no tag begins. It lies in a range that no script uses.
    private const char PlainBracket = '\uF8FE';

    private static readonly Dictionary<string, Color> Names = new(StringComparer.OrdinalIgnoreCase)
    {
        ["black"] = Color.Black,
        ["white"] = Color.White,
        ["red"] = Color.Parse("#ff0000"),
        ["green"] = Color.Parse("#008000"),
        ["lime"] = Color.Parse("#00ff00"),
        ["blue"] = Color.Parse("#0000ff"),
        ["yellow"] = Color.Parse("#ffff00"),
        ["orange"] = Color.Parse("#ffa500"),
        ["purple"] = Color.Parse("#800080"),
        ["grey"] = Color.Parse("#808080"),
        ["gray"] = Color.Parse("#808080"),
        ["cyan"] = Color.Parse("#00ffff"),
        ["magenta"] = Color.Parse("#ff00ff"),
        ["brown"] = Color.Parse("#a52a2a"),
        ["silver"] = Color.Parse("#c0c0c0"),
    };
    private static readonly Dictionary<string, Color>.AlternateLookup<ReadOnlySpan<char>> NamesBySpan = Names.GetAlternateLookup<
        ReadOnlySpan<char>
    >();

    // The looks that open tags have replaced. Each kind of tag has a stack of its own, since texts close them in any order.
    private static readonly Stack<Color?> Colours = [];
    private static readonly Stack<float> Sizes = [];
    private static readonly Stack<bool> Strikes = [];

    /// <summary>Returns a player's text so that it can be part of a text with markup. Its tags are shown as they were written.</summary>
    public static string Literal(string? text) => text?.Replace('<', PlainBracket) ?? "";

    /// <summary>Writes the text without its tags into the block, each part with its own look.</summary>
    internal static void Read(ReadOnlySpan<char> text, TextBlock block, TextLook look)
    {
        while (text.Length > 0)
        {
            var plain = text.IndexOfAny('<', PlainBracket);
            if (plain < 0)
                plain = text.Length;
            block.Write(text[..plain], look);
            text = text[plain..];
            if (text.Length == 0)
                break;

            var end = text.IndexOf('>');
            if (text[0] == '<' && end > 0 && ReadTag(text[1..end], block, ref look))
                text = text[(end + 1)..];
            else
            {
                block.Write("<", look);
                text = text[1..];
            }
        }
        Colours.Clear();
        Sizes.Clear();
        Strikes.Clear();
    }

    private static bool ReadTag(ReadOnlySpan<char> tag, TextBlock block, ref TextLook look)
    {
        var equals = tag.IndexOf('=');
        var name = equals < 0 ? tag : tag[..equals];
        var value = equals < 0 ? default : tag[(equals + 1)..].Trim(" \"'");
        if (Is(name, "/color"))
        {
            if (Colours.TryPop(out var colour))
                look = look with { Color = colour };
        }
        else if (Is(name, "/size"))
        {
            if (Sizes.TryPop(out var size))
                look = look with { Size = size };
        }
        else if (Is(name, "/s"))
        {
            if (Strikes.TryPop(out var struck))
                look = look with { Struck = struck };
        }
        else if (Is(name, "br") || Is(name, "br/"))
            block.Write("\n", look);
        else if (Is(name, "s") && equals < 0)
        {
            Strikes.Push(look.Struck);
            look = look with { Struck = true };
        }
        else if (Is(name, "color") && (Color.TryParse(value, out var colour) || NamesBySpan.TryGetValue(value, out colour)))
        {
            Colours.Push(look.Color);
            look = look with { Color = colour };
        }
        else if (
            Is(name, "size")
            && float.TryParse(value, NumberStyles.AllowDecimalPoint, CultureInfo.InvariantCulture, out var size)
            && size is > 0 and < 1000
        )
        {
            Sizes.Push(look.Size);
            look = look with { Size = size };
        }
        else
            return false;
        return true;

        static bool Is(ReadOnlySpan<char> name, string tag) => name.Equals(tag, StringComparison.OrdinalIgnoreCase);
    }
}
