using System.Text.Json;

namespace Realm;

/// <summary>
/// Takes the place of a translation service. It only knows what the computer-played neighbours say, and returns other texts unchanged.
/// </summary>
public sealed class TranslateFeature : Feature
{
    /// <summary>The blank line between two paragraphs. Each paragraph is translated by itself.</summary>
    public const string Gap = "\n\n";

    private readonly Dictionary<string, (string English, string Korean)> _phrases = [];

    /// <summary>Adds a text in English and Korean. Both must have the same number of paragraphs.</summary>
    public void Add(string english, string korean)
    {
        foreach (var line in english.Split(Gap).Zip(korean.Split(Gap)))
            _phrases[line.First] = _phrases[line.Second] = line;
    }

    /// <summary>Adds a line that is also said in a third language.</summary>
    public void Add(string english, string korean, string other) =>
        _phrases[other] = _phrases[english] = _phrases[korean] = (english, korean);

    /// <summary>
    /// Returns a computer-played neighbour's text in the language of the reader. A line that isn't English stays as it is.
    /// </summary>
    public string For(Player reader, string text) =>
        reader.Language == ELanguageType.ko ? string.Join(Gap, text.Split(Gap).Select(ToKorean)) : text;

    protected override void Begin() => Realm.Web.On("/language/translate/v2", Translate);

    private string ToKorean(string line) => _phrases.TryGetValue(line, out var entry) && entry.English == line ? entry.Korean : line;

    // Returns the values of an HTTP form by their names. The text is split with few passes over it, so that no input can make it slow.
    private static ILookup<string, string> ReadForm(string body) =>
        body.Split("\r\n--")
            .Select(static part => part.Split("\r\n\r\n", 2))
            .Where(static part => part.Length == 2 && part[0].Contains("name="))
            .ToLookup(
                static part => part[0].Split("name=", 2)[1].Split(["\r\n", ";"], StringSplitOptions.None)[0].Trim('"'),
                static part => part[1]
            );

    private string Translate(WebRequest request)
    {
        var parts = ReadForm(request.Body);
        var isKorean = parts["target"].Contains("ko");
        var translations = parts["q"]
            .Select(text => text.Split(Gap).Select(line => _phrases.GetValueOrDefault(line, (line, line))))
            .Select(lines => new { translatedText = string.Join(Gap, lines.Select(line => isKorean ? line.Item2 : line.Item1)) });
        return JsonSerializer.Serialize(new { data = new { translations } });
    }
}
