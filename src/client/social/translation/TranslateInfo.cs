using R3;

namespace Verdanth;

public enum ETranslateState
{
    None,
    Translating,
    Translated,
}

/// <summary>The groups of screens. `ReverseAllTranslations` shows the original texts again in all screens of a group.</summary>
public enum ETranslateCategory
{
    Mail,
    Chat,
    Alliance,
}

/// <summary>
/// Texts that are translated together, such as a letter's title and body. `TranslateState` says whether the originals or the translations
/// are shown.
/// </summary>
public sealed class TranslateInfo
{
    private readonly Dictionary<int, string> _sourceTexts = [],
        _translatedTexts = [];

    public ReactiveProperty<ETranslateState> TranslateState { get; } = new(ETranslateState.None);

    public bool HasTranslated => _translatedTexts.Count > 0;

    /// <summary>Whether there is something to translate.</summary>
    public bool HasSourceText => _sourceTexts.Values.Any(static text => text.Length > 0);

    private static HashSet<Translation> Shown => Runtime.Part<Register>().Shown;

    /// <summary>Sets one of the original texts. When it differs from before, all translations are dropped.</summary>
    public void SetSourceText(int part, string? text)
    {
        text ??= "";
        if (_sourceTexts.GetValueOrDefault(part) == text)
            return;
        _sourceTexts[part] = text;
        _translatedTexts.Clear();
        TranslateState.Value = ETranslateState.None;
    }

    public string GetSourceText(int part) => _sourceTexts.GetValueOrDefault(part, "");

    public string GetTranslatedText(int part) => _translatedTexts.GetValueOrDefault(part, "");

    /// <summary>Returns the text to show, original or translated. A player has written it, so it must not be read as markup.</summary>
    public string GetShownText(int part) =>
        TranslateState.Value == ETranslateState.Translated ? GetTranslatedText(part) : GetSourceText(part);

    /// <summary>Returns the original texts, sorted by `part`.</summary>
    public string[] GetSourceTextArray() => [.. _sourceTexts.Keys.Order().Select(GetSourceText)];

    /// <summary>Sets the translations, in the same order as `GetSourceTextArray`.</summary>
    public void SetTranslatedTexts(IEnumerable<string>? texts)
    {
        foreach (var (part, text) in _sourceTexts.Keys.Order().Zip(texts ?? []))
            _translatedTexts[part] = text;
    }

    public void SetTranslateState(ETranslateCategory category, ETranslateState state)
    {
        if (state == ETranslateState.Translated)
            Shown.Add(new Translation(category, this));
        else
            Shown.Remove(new Translation(category, this));
        TranslateState.Value = state;
    }

    /// <summary>Shows the original texts again in all screens of this group. The translations are kept for the next time.</summary>
    public static void ReverseAllTranslations(ETranslateCategory category)
    {
        foreach (var shown in Shown.Where(one => one.Category == category).ToArray())
            shown.Info.SetTranslateState(category, ETranslateState.None);
    }

    private sealed record Translation(ETranslateCategory Category, TranslateInfo Info);

    private sealed class Register : RuntimePart
    {
        public readonly HashSet<Translation> Shown = [];
    }
}
