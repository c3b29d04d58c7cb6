namespace Verdanth;

/// <summary>Waits until the title's animation is over. This step comes late in the start, so it rarely has to wait.</summary>
public sealed class GameStartStep_Logo : IGameStartStep
{
    public async Task<bool> RunStep()
    {
        await Wait.Until(static () => SplashScreen.IsFinished, GameStarter.CancellationTokenOnGameExit);
        return true;
    }
}

/// <summary>Creates the platform, loads the start-up's texts and popups, and begins to fetch the server configuration.</summary>
public sealed class GameStartStep_BuiltInInitialize : IGameStartStep
{
    public Task<bool> RunStep()
    {
        _ = BWKelvarManager.Instance;
        GameController.InitializeBuiltInAssetSingletons();
        ClientData.FindLocalServers();
        ClientData.ExpectServerConfig();
        return Task.FromResult(DataManager.Instance.LoadBuiltInData());
    }
}

/// <summary>
/// Fetches the server configuration. After a failure, shows a notice and tries again every two seconds, or when the player taps the
/// notice's button. Then tells the player of damage to the saved city, before a new city can be founded.
/// </summary>
public sealed class GameStartStep_DownloadServerConfig : IGameStartStep
{
    private const double RetrySeconds = 2;

    public async Task<bool> RunStep()
    {
        var exit = GameStarter.CancellationTokenOnGameExit;
        UIBuiltInPopupBase? notice = null;
        // Id of the open notice; null when none is open. The notice's button closes it.
        string? shownNoticeId = null;
        while (await FindFault() is { } fault)
        {
            if (shownNoticeId is not null && shownNoticeId != fault)
                notice.OrNull()?.Close();
            if (shownNoticeId != fault)
                Tell(fault, popup => notice = popup, () => shownNoticeId = null);
            shownNoticeId = fault;
            var next = GameClock.RealTime + RetrySeconds;
            await Wait.Until(() => shownNoticeId is null || GameClock.RealTime >= next, exit);
        }
        if (shownNoticeId is not null)
            notice.OrNull()?.Close();
        if (ClientData.Keeping is null)
            return true;
        var isRead = false;
        Tell("UIWorldDamagedPopup", static _ => { }, () => isRead = true);
        await Wait.Until(() => isRead, exit);
        await ClientData.ForgetKeeping();
        return true;
    }

    // Returns the id of the notice that says why nobody can play; null when nothing is wrong.
    private static async Task<string?> FindFault()
    {
        if (!await ClientData.DownloadServerConfig())
            return "UINetwokReconnectPopup";
        return ClientData.Keeping switch
        {
            { Fault: KeepingNotice.Taken } => "UIGameOpenPopup",
            { Fault.Length: > 0 } => "UIWorldShutPopup",
            _ => null,
        };
    }

    private static void Tell([RowOf("UIPopupBuiltIn")] string id, Action<UIBuiltInPopupBase> opened, Action pressed) =>
        _ = BuiltInUIManager.Instance.OpenPopupAsync<UIBuiltInPopupBase>(
            id,
            popup =>
            {
                popup.OverrideDesc = id switch
                {
                    "UINetwokReconnectPopup" when ClientData.IsLocal => KeepingTexts.Format("LocalServers_Away"),
                    "UIWorldShutPopup" or "UIWorldDamagedPopup" => KeepingTexts.Describe(ClientData.Keeping!),
                    _ => "",
                };
                popup.SubscribeButtonEvents(_ =>
                {
                    if (id == "UIGameOpenPopup")
                        Runtime.Current.Quit();
                    pressed();
                });
                opened(popup);
            }
        );
}

public sealed class GameStartStep_InitializeSDK : IGameStartStep
{
    public Task<bool> RunStep() => BWKelvarManager.Instance.RequestPermissions();
}

/// <summary>Downloads new content. Stops the start when the program or its content is too old for the servers.</summary>
public sealed class GameStartStep_DownloadPatch : IGameStartStep
{
    public async Task<bool> RunStep()
    {
        ThirdPartyUtil.SendEventAppLaunch();
        ClientData.UpdateRevision();
        var megabytes = await BWKelvarManager.Instance.Kelvar.GetPatchSize();
        if (megabytes >= ClientData.NeedAlertMB && !await IsDownloadWanted(megabytes))
        {
            Runtime.Current.Quit();
            return false;
        }
        double? fetched = null;
        var isCurrent = await BWKelvarManager.Instance.Kelvar.Patch(part =>
        {
            if (fetched is null)
                _ = BuiltInUIManager.Instance.OpenPopupAsync<UIPatchPopup>(
                    "UICdnProgressPopup",
                    popup => popup.Follow(() => fetched, withFilm: megabytes >= ClientData.NeedDownloadVideoPlayMB)
                );
            fetched = part;
        });
        if (fetched is not null)
        {
            // Assets and rules that were read ahead belong to the old content.
            Assets.EndStart();
            DataManager.Instance.ForgetRules();
        }
        fetched = null;
        ClientData.UpdateRevision();
        return isCurrent;
    }

    private static Task<bool> IsDownloadWanted(double megabytes)
    {
        var answer = new Completion<bool>();
        _ = BuiltInUIManager.Instance.OpenPopupAsync<UIBuiltInPopupBase>(
            "UICdnInfoPopup",
            popup =>
            {
                popup.OverrideDesc = StringUtil.SafeFormat(
                    DataCenter.StringTable.GetBuiltInUIString("CdnDownloadSize"),
                    Math.Ceiling(megabytes)
                );
                popup.SubscribeButtonEvents(_ => answer.Complete(true), _ => answer.Complete(false));
            }
        );
        return answer.Task;
    }
}

/// <summary>Loads the settings files.</summary>
public sealed class GameStartStep_InitializeSettingsAsset : IGameStartStep
{
    public Task<bool> RunStep() => GameController.InitializeAssetSingletons();
}

/// <summary>Creates the objects that hold the managers' references to scene objects.</summary>
public sealed class GameStartStep_InitializeManagerObject : IGameStartStep
{
    public Task<bool> RunStep() => GameController.InitializeManagerObject();
}

/// <summary>Creates all managers, in their order.</summary>
public sealed class GameStartStep_InitializeManager : IGameStartStep
{
    public Task<bool> RunStep()
    {
        GameController.InitializeManager();
        return Task.FromResult(true);
    }
}

/// <summary>Loads all design tables that `GameStartStep_BuiltInInitialize` has not loaded.</summary>
public sealed class GameStartStep_DataSheet : IGameStartStep
{
    /// <summary>Whether to read the XML sheets that people edit, instead of the files that the build makes of them.</summary>
    public bool WithCustomLoader { get; private set; }

    /// <summary>Returns false when a table is missing or damaged, since the managers need them all.</summary>
    public Task<bool> RunStep() =>
        WithCustomLoader
            ? Task.FromResult(DataManager.Instance.InitializeWithCustomLoader())
            : DataManager.Instance.Initialize(GameStarter.CancellationTokenOnGameExit);
}

/// <summary>Runs several steps at the same time. Succeeds when all of them do.</summary>
public sealed class GameStartStep_Combine : IGameStartStep
{
    public List<IGameStartStep> CombineSteps { get; private set; } = [];

    public async Task<bool> RunStep()
    {
        var answers = await Task.WhenAll(CombineSteps.ConvertAll(static step => step.RunStep()));
        return answers.All(static isGood => isGood);
    }
}

/// <summary>Opens the login scene, which begins the login by itself.</summary>
public sealed class GameStartStep_UISceneManager : IGameStartStep
{
    public async Task<bool> RunStep()
    {
        await UISceneManager.Instance.Initialize();
        return true;
    }
}

/// <summary>Sets the language: the one chosen last, or the platform's on the first start.</summary>
public sealed class GameStartStep_SetupLanguage : IGameStartStep
{
    public Task<bool> RunStep()
    {
        var languages = LanguageManager.Instance;
        if (languages.HasLanguageSetting())
            languages.LoadLanguageSetting();
        else
            languages.SetLanguage(BWKelvarManager.Instance.GetLocale());
        languages.LoadLanguageFonts();
        return Task.FromResult(true);
    }
}

/// <summary>Fills the pools of objects that are needed in large numbers from the start.</summary>
public sealed class GameStartStep_PreloadPool : IGameStartStep
{
    public Task<bool> RunStep() => PreloadPoolingResource.Instance.PreloadAll();
}

/// <summary>Creates one object from each template. Fails when a template is missing.</summary>
public sealed class GameStartStep_InstantiateObjects : IGameStartStep
{
    public List<AssetRef<Template>> InstantiateObject { get; private set; } = [];

    public async Task<bool> RunStep()
    {
        var templates = InstantiateObject.ConvertAll(AssetStorageManager.Instance.RequestForAsset);
        var isGood = true;
        foreach (var loading in templates)
            isGood &= (await loading)?.Make() is not null;
        return isGood;
    }
}

public sealed class GameStartStep_LoadScene : IGameStartStep
{
    public AssetRef<SceneFile> SceneAssetReference { get; private set; }

    /// <summary>Whether to load the scene beside the open ones instead of replacing them.</summary>
    public bool Additive { get; private set; }

    public async Task<bool> RunStep()
    {
        var scenes = Runtime.Current.Scenes;
        if (await scenes.LoadScene(SceneAssetReference.Address, Additive) is not { } scene)
            return false;
        scenes.Active = scene;
        return true;
    }
}

public sealed class GameStartStep_UnloadScene : IGameStartStep
{
    public string SceneName { get; private set; } = "";

    public Task<bool> RunStep() => Task.FromResult(Runtime.Current.Scenes.Unload(SceneName));
}
