using System.Collections.Concurrent;
using System.Globalization;
using System.Text;
using SkiaSharp;

namespace Engine;

/// <summary>The fonts in which a language is written. They are the system's own, found for each script in lists of font families.</summary>
public sealed class Font
{
    // Families as Linux, Windows and macOS bring them, the better ones first.
    private static readonly string[] Latin = ["Noto Sans", "Segoe UI", "Helvetica Neue", "DejaVu Sans", "Liberation Sans", "Arial"];
    private static readonly string[] Titles = ["Noto Serif", "Palatino Linotype", "Palatino", "Georgia", "DejaVu Serif", .. Latin];
    private static readonly string[] Thai = ["Noto Sans Thai", "Leelawadee UI", "Thonburi", "Loma", "Tahoma"];
    private static readonly string[] Korean = ["Noto Sans CJK KR", "Noto Sans KR", "Malgun Gothic", "Apple SD Gothic Neo", "NanumGothic"];
    private static readonly string[] Simplified =
    [
        "Noto Sans CJK SC",
        "Noto Sans SC",
        "Microsoft YaHei UI",
        "PingFang SC",
        "WenQuanYi Zen Hei",
    ];
    private static readonly string[] Traditional = ["Noto Sans CJK TC", "Noto Sans TC", "Microsoft JhengHei UI", "PingFang TC"];
    private static readonly string[] Japanese = ["Noto Sans CJK JP", "Noto Sans JP", "Yu Gothic UI", "Hiragino Sans"];
    private static readonly string[] Symbols =
    [
        "Noto Sans Symbols",
        "Noto Sans Symbols2",
        "Noto Sans Math",
        "DejaVu Sans",
        "Segoe UI Symbol",
        "Apple Symbols",
    ];
    private static readonly string[] Emoji = ["Noto Color Emoji", "Segoe UI Emoji", "Apple Color Emoji"];

    // A Thai, a Chinese, a Korean and a Japanese character.
    private const string ScriptSamples = "ก中한あ";

    // First character of the range of emoji, of which symbol fonts have only some.
    private const int FirstEmoji = 0x1F000;

    private static readonly Dictionary<string, Font> ByLanguage = [];
    private static readonly ConcurrentDictionary<(string Family, bool Bold), SKTypeface?> Typefaces = [];

    private readonly Chain _plain,
        _bold;
    private readonly string[][] _families;
    private Font? _display;

    private Font(string language, string[][] families)
    {
        _families = families;
        Language = language;
        _plain = new Chain(language, families, bold: false);
        _bold = new Chain(language, families, bold: true);
    }

    /// <summary>The language's code as it was asked for: "en", "ko", "zh-Hant" ...</summary>
    public string Language { get; }

    /// <summary>The same font, with a more festive typeface for the letters that it has.</summary>
    public Font Display => _display ??= new Font(Language, [Titles, .. _families]);

    /// <summary>Characters that every text shows as a sprite, such as the sign of a currency.</summary>
    public static Dictionary<char, Sprite> Pictures => Runtime.Part<Choice>().Pictures;

    /// <summary>Returns the font of a language. It is the same object each time.</summary>
    public static Font Of(string language)
    {
        if (ByLanguage.TryGetValue(language, out var font))
            return font;
        string[] first = language.ToLowerInvariant() switch
        {
            ['k', 'o', ..] => Korean,
            ['j', 'a', ..] => Japanese,
            "zh-hant" or "zh-tw" or "zh-hk" or "zh-mo" => Traditional,
            _ => Simplified,
        };
        string[][] families = [Latin, Thai, first, Korean, Simplified, Traditional, Japanese, Symbols];
        var made = new Font(language, families);
        ByLanguage[language] = made;
        return made;
    }

    /// <summary>Font of all labels without one of their own. They follow a change of it.</summary>
    public static Font Default
    {
        get => Runtime.Part<Choice>().Default;
        set
        {
            if (Default == value)
                return;
            Runtime.Part<Choice>().Default = value;
            var scenes = Runtime.Current.Scenes;
            var labels = new List<Label>();
            foreach (var scene in scenes.All.Append(scenes.Persistent))
            foreach (var root in scene.Roots)
                root.FindAllBelow(labels);
            foreach (var label in labels)
                label.FontChanged();
        }
    }

    private sealed class Choice : RuntimePart
    {
        public readonly Dictionary<char, Sprite> Pictures = [];
        public Font Default = Of("en");
    }

    /// <summary>
    /// Opens the fonts for other scripts. Otherwise the first word in another player's language would hold up its frame by some 15 ms. Can
    /// run on any thread.
    /// </summary>
    public void OpenAhead()
    {
        foreach (var character in ScriptSamples)
        foreach (var family in _families.SelectMany(static group => group))
        {
            if (Typeface(family, bold: false) is not { } typeface)
                continue;
            using var font = new SKFont(typeface);
            if (!font.ContainsGlyph(character))
                continue;
            font.GetGlyphPath(font.GetGlyph(character))?.Dispose();
            break;
        }
    }

    // Returns null for a family that is not installed.
    private static SKTypeface? Typeface(string family, bool bold) =>
        Typefaces.GetOrAdd(
            (family, bold),
            static key =>
            {
                var found = SKFontManager.Default.MatchFamily(key.Family, StyleOf(key.Bold));
                // Some systems return their default family instead of nothing.
                return found is not null && found.FamilyName.Equals(key.Family, StringComparison.OrdinalIgnoreCase) ? found : null;
            }
        );

    private static SKFontStyle StyleOf(bool bold) => bold ? SKFontStyle.Bold : SKFontStyle.Normal;

    internal FontFace FaceFor(Rune character, bool bold) => (bold ? _bold : _plain).FaceFor(character);

    public override string ToString() => $"Font {Language}";

    /// <summary>The typefaces of one weight. Each is opened when a character first needs it.</summary>
    private sealed class Chain(string language, string[][] families, bool bold)
    {
        private static readonly Dictionary<(string Family, bool Bold), FontFace?> Opened = [];

        private readonly Dictionary<int, FontFace> _byCharacter = [];
        private FontFace? _main;

        private FontFace Main => _main ??= families[0].Select(Open).FirstOrDefault(face => face is not null) ?? Fallback();

        public FontFace FaceFor(Rune character)
        {
            if (character.Value < 0x80)
                return Main;
            if (_byCharacter.TryGetValue(character.Value, out var face))
                return face;
            var searched = Search(character);
            _byCharacter[character.Value] = searched;
            return searched;
        }

        private FontFace Search(Rune character)
        {
            if (Main.Has(character))
                return Main;
            if (character.Value >= FirstEmoji && First(Emoji) is { } emoji)
                return emoji;
            foreach (var group in families)
                if (First(group) is { } face)
                    return face;
            var found = SKFontManager.Default.MatchCharacter(null, StyleOf(bold), [language], character.Value);
            return found is not null && Open(found.FamilyName) is { } other && other.Has(character) ? other : Main;

            FontFace? First(string[] group)
            {
                foreach (var family in group)
                    if (Open(family) is { } face && face.Has(character))
                        return face;
                return null;
            }
        }

        private FontFace? Open(string family)
        {
            if (Opened.TryGetValue((family, bold), out var known))
                return known;
            var face = Typeface(family, bold) is { } typeface ? new FontFace(typeface, bold && typeface.FontWeight < 600) : null;
            Opened[(family, bold)] = face;
            return face;
        }

        private FontFace Fallback()
        {
            Log.Warning($"None of the usual fonts is installed: {string.Join(", ", families[0])}");
            return SKFontManager.Default.MatchCharacter('a') is { } any ? new FontFace(any, bold) : new BuiltInFace(bold);
        }
    }

    /// <summary>Whether a character is a mark that belongs to the one before it, and uses that one's font.</summary>
    internal static bool IsMark(Rune character) =>
        character.Value >= 0x300
        && Rune.GetUnicodeCategory(character)
            is UnicodeCategory.NonSpacingMark
                or UnicodeCategory.SpacingCombiningMark
                or UnicodeCategory.EnclosingMark
                or UnicodeCategory.Format;
}
