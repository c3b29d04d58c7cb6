using System.Text.Json;

namespace Realm;

/// <summary>Stands in for the translation service, with a phrase book of what the neighbours say. Other texts come back as they are.</summary>
public sealed class TranslateFeature : Feature
{
    private readonly Dictionary<string, (string English, string Korean)> _phrases = [];

    /// <summary>Enters a line in both of the game's languages, and in any that it is also said in.</summary>
    public void Add(string english, string korean, params string[] others)
    {
        foreach (var line in others.Append(english).Append(korean))
            _phrases[line] = (english, korean);
    }

    protected override void Begin() => Realm.Web.On("/language/translate/v2", Translate);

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
            .Select(text => _phrases.GetValueOrDefault(text, (text, text)))
            .Select(line => new { translatedText = isKorean ? line.Item2 : line.Item1 });
        return JsonSerializer.Serialize(new { data = new { translations } });
    }
}
