using System.Text.Json;
using System.Text.RegularExpressions;

namespace Realm;

/// <summary>Stands in for the translation service, with a phrase book of what the neighbours say. Other texts come back as they are.</summary>
public sealed partial class TranslateFeature : Feature
{
    private readonly Dictionary<string, (string English, string Korean)> _phrases = [];

    /// <summary>Enters a line in both of the game's languages, and in any that it is also said in.</summary>
    public void Add(string english, string korean, params string[] others)
    {
        foreach (var line in others.Append(english).Append(korean))
            _phrases[line] = (english, korean);
    }

    protected override void Begin() => Realm.Web.On("/language/translate/v2", Translate);

    // Without the limits a long text that only looks like a form would hold up the realm.
    [GeneratedRegex("""name="?(?<name>\w{1,20})"?\r\n(?:[^\r]{1,200}\r\n){0,5}\r\n(?<value>.{0,10000}?)\r\n--""", RegexOptions.Singleline)]
    private static partial Regex FormPart { get; }

    private string Translate(WebRequest request)
    {
        var parts = FormPart
            .Matches(request.Body)
            .ToLookup(static part => part.Groups["name"].Value, static part => part.Groups["value"].Value);
        var isKorean = parts["target"].Contains("ko");
        var translations = parts["q"]
            .Select(text => _phrases.GetValueOrDefault(text, (text, text)))
            .Select(line => new { translatedText = isKorean ? line.Item2 : line.Item1 });
        return JsonSerializer.Serialize(new { data = new { translations } });
    }
}
