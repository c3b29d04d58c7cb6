using System.Text.Json;
using DataCenter;

namespace Verdanth;

/// <summary>Lets a web service translate players' texts. Only a limited number of requests is sent in a period.</summary>
public sealed class TranslateManager : ComponentSingleton<TranslateManager>
{
    public enum ETranslateErrorType
    {
        Success,
        TimeOver,
        SystemOff,
        ReturnError,
    }

    private const string LimitTimePlayerPrefKey = "LimitTimePlayerPrefKey";
    private const string LimitCountPlayerPrefKey = "LimitCountPlayerPrefKey";
    private const string Method = "/language/translate/v2";

    // Redirections are not followed: they would carry the key elsewhere.
    private static readonly HttpClient Http = new(new HttpClientHandler { AllowAutoRedirect = false })
    {
        MaxResponseContentBufferSize = 1 << 20,
    };

    private int _maxCountForLimitTime = 100;
    private int _curCountForLimitTime;
    private TimeSpan _limitTime = TimeSpan.FromMinutes(1);
    private double _windowEnd;

    public static bool IsOn => EGeneralSetting.IsUseTranslateSystem.GetNodeValue() == 1;

    // The address of the translation service. Two environment variables set the service and its key; by default it is the server that has
    // the game's configuration. Null when others could read the connection. The address contains the key, so never log it.
    private static Uri? URL
    {
        get
        {
            var address = Environment.GetEnvironmentVariable("VERDANTH_TRANSLATE_ADDRESS") ?? ClientData.ConfigBase;
            var key = Uri.EscapeDataString(Environment.GetEnvironmentVariable("VERDANTH_TRANSLATE_KEY") ?? "");
            var isAddress = Uri.TryCreate($"{address.TrimEnd('/')}{Method}?key={key}", UriKind.Absolute, out var url);
            return isAddress && url is { Scheme: "https" } or { Scheme: "http", IsLoopback: true } ? url : null;
        }
    }

    /// <summary>Translates and shows the texts of `info`. After a failure the originals stay, and a toast gives the reason.</summary>
    public void Translate(ETranslateCategory category, TranslateInfo? info)
    {
        if (info is not null)
            Run(token => Translate(category, info, token));
    }

    /// <summary>Counts one request. Returns false when there have been too many in this period.</summary>
    public bool CheckMaxCount()
    {
        if (GameClock.RealTime >= _windowEnd)
            ResetLimitTime();
        if (_curCountForLimitTime >= _maxCountForLimitTime)
            return false;
        if (_curCountForLimitTime == 0)
            _windowEnd = GameClock.RealTime + _limitTime.TotalSeconds;
        _curCountForLimitTime++;
        return true;
    }

    /// <summary>Sets how many requests may be sent in a period, also for the next starts of the game.</summary>
    public void SetLimitValue(int count, TimeSpan window)
    {
        _maxCountForLimitTime = count;
        _limitTime = window;
        OrvekPlayerPrefs.SetIntGlobal(LimitCountPlayerPrefKey, count);
        OrvekPlayerPrefs.SetIntGlobal(LimitTimePlayerPrefKey, (int)window.TotalSeconds);
    }

    public void ResetLimitTime() => _curCountForLimitTime = 0;

    public static string GetTranLanguageCode() =>
        DataContext.Tables.LanguageSetting.GetDataNode(LanguageManager.Instance.GetELanguageType())?.TranLangCode ?? "ko";

    /// <summary>Shows a toast for a failure, with the service's own message if the reply has one.</summary>
    public static void CheckPostError(ETranslateErrorType type, string answer = "")
    {
        var toasts = UIToastManager.Instance;
        switch (type)
        {
            case ETranslateErrorType.TimeOver:
                toasts.ShowToast("Fail_Translate_TimeOver");
                break;
            case ETranslateErrorType.SystemOff:
                toasts.ShowToast("Fail_Translate_SystemOff");
                break;
            case not ETranslateErrorType.Success:
                const string Id = "Fail_Translate_ReturnError";
                var detail = Read(answer)?.Error?.Message ?? nameof(ETranslateErrorType.ReturnError);
                toasts.ShowToast(Id, $"{StringTable.GetUIToastTextString(Id)}({Markup.Literal(detail)})");
                break;
        }
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        if (!OrvekPlayerPrefs.HasGlobal(LimitTimePlayerPrefKey))
            return;
        _maxCountForLimitTime = OrvekPlayerPrefs.GetIntGlobal(LimitCountPlayerPrefKey, 0);
        _limitTime = TimeSpan.FromSeconds(OrvekPlayerPrefs.GetIntGlobal(LimitTimePlayerPrefKey, 0));
    }

    private async Task Translate(ETranslateCategory category, TranslateInfo info, CancellationToken token)
    {
        if (!info.HasTranslated)
        {
            var sources = info.GetSourceTextArray();
            var translations = await Fetch(sources, token);
            token.ThrowIfCancellationRequested();
            if (sources.SequenceEqual(info.GetSourceTextArray()))
                info.SetTranslatedTexts(translations);
        }
        info.SetTranslateState(category, info.HasTranslated ? ETranslateState.Translated : ETranslateState.None);
    }

    // Returns the translations; null after a failure, for which a toast is shown.
    private async Task<List<string>?> Fetch(string[] sources, CancellationToken token)
    {
        if (URL is not { } url || !CheckMaxCount())
        {
            CheckPostError(ETranslateErrorType.SystemOff);
            return null;
        }
        using var form = new MultipartFormDataContent();
        form.Add(new StringContent("application/json; charset=utf-8"), "Content-Type");
        form.Add(new StringContent(GetTranLanguageCode()), "target");
        foreach (var text in sources)
            form.Add(new StringContent(text), "q");
        using var limit = new CancellationTokenSource(
            TimeSpan.FromMilliseconds(EGeneralSetting.TranslateTimeLimit.GetNodeValue()),
            GameClock.Provider
        );
        var (failure, answer) = await FrameLoop.InBackground("translation", () => Post(url, form, limit.Token));
        token.ThrowIfCancellationRequested();
        if (failure == ETranslateErrorType.Success && Read(answer)?.Data?.Translations is { } all && all.Count == sources.Length)
            return all.ConvertAll(static one => one?.TranslatedText ?? "");
        CheckPostError(failure == ETranslateErrorType.TimeOver ? failure : ETranslateErrorType.ReturnError, answer);
        return null;
    }

    private static async Task<(ETranslateErrorType Failure, string Answer)> Post(Uri url, HttpContent form, CancellationToken limit)
    {
        try
        {
            using var reply = await Http.PostAsync(url, form, limit).ConfigureAwait(false);
            var answer = await reply.Content.ReadAsStringAsync(limit).ConfigureAwait(false);
            return (reply.IsSuccessStatusCode ? ETranslateErrorType.Success : ETranslateErrorType.ReturnError, answer);
        }
        catch (OperationCanceledException)
        {
            return (ETranslateErrorType.TimeOver, "");
        }
        catch (Exception e) when (e is HttpRequestException or InvalidOperationException)
        {
            return (ETranslateErrorType.ReturnError, "");
        }
    }

    // Reads the service's reply; null when it is no valid JSON. Values that the records below don't name are ignored.
    private static TranslationRoot? Read(string json)
    {
        try
        {
            return JsonSerializer.Deserialize<TranslationRoot>(json, JsonSerializerOptions.Web);
        }
        catch (JsonException)
        {
            return null;
        }
    }

    private sealed record TranslationRoot(TranslationInfo? Data, ErrorInfo? Error);

    private sealed record TranslationInfo(List<Translation?>? Translations);

    private sealed record Translation(string? TranslatedText);

    private sealed record ErrorInfo(string? Message);
}
