using System.Text.Json;
using NetworkMessage;

namespace Realm;

/// <summary>Stands in for the translation service, with a phrase book of what the neighbours say. Other texts come back as they are.</summary>
public sealed class TranslateFeature : Feature
{
    /// <summary>Between two paragraphs, which are translated each by itself.</summary>
    public const string Gap = "\n\n";

    private readonly Dictionary<string, (string English, string Korean)> _phrases = [];

    /// <summary>Enters a text in both of the game's languages, which have the same paragraphs.</summary>
    public void Add(string english, string korean)
    {
        foreach (var line in english.Split(Gap).Zip(korean.Split(Gap)))
            _phrases[line.First] = _phrases[line.Second] = line;
    }

    /// <summary>Enters a line that is also said in another language.</summary>
    public void Add(string english, string korean, string other) =>
        _phrases[other] = _phrases[english] = _phrases[korean] = (english, korean);

    /// <summary>A neighbour's words in the language in which the reader plays. What he says in none of the game's languages stays so.</summary>
    public string For(Player reader, string text) =>
        reader.Language == ELanguageType.ko ? string.Join(Gap, text.Split(Gap).Select(ToKorean)) : text;

    protected override void Begin() => Realm.Web.On("/language/translate/v2", Translate);

    private string ToKorean(string line) => _phrases.TryGetValue(line, out var entry) && entry.English == line ? entry.Korean : line;

    // The parts of a form, by their names. Each letter is looked at a few times at most, however the text is made.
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
