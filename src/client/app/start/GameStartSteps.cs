using Engine;
using R3;

namespace Verdanth;

/// Waits for the game's title; a later start in the same run shows it again.
public sealed class GameStartStep_Logo : IGameStartStep
{
    private static bool _showOnce;

    public Observable<bool> RunStep() => Observable.FromAsync(async token =>
    {
        if (_showOnce) SplashScreen.Begin();
        _showOnce = true;
        await Wait.Until(() => SplashScreen.IsFinished, token);
        return true;
    });
}

/// The platform and the few tables that the start itself shows.
public sealed class GameStartStep_BuiltInInitialize : IGameStartStep
{
    public Observable<bool> RunStep()
    {
        _ = BWKelvarManager.Instance;
        return DataManager.Instance.LoadBuiltInData();
    }
}

public sealed class GameStartStep_InitializeSettingsAsset : IGameStartStep
{
    public Observable<bool> RunStep() => GameController.InitializeAssetSingletons();
}

public sealed class GameStartStep_InitializeManagerObject : IGameStartStep
{
    public Observable<bool> RunStep() => GameController.InitializeManagerObject();
}

public sealed class GameStartStep_InitializeManager : IGameStartStep
{
    public Observable<bool> RunStep() => GameController.InitializeManager();
}

/// All other design tables.
public sealed class GameStartStep_DataSheet : IGameStartStep
{
    /// Managers are made of these tables: they must all be there, and good.
    public Observable<bool> RunStep() => Observable.FromAsync(async token =>
        await DataManager.Instance.Initialize().AggregateAsync(true, static (all, one) => all && one, token));
}

/// Runs several steps at a time. All of them must succeed.
public sealed class GameStartStep_Combine : IGameStartStep
{
    public List<IGameStartStep> CombineSteps { get; private set; } = [];

    public Observable<bool> RunStep() => CombineSteps.Count == 0 ? Observable.Return(true)
        : Observable.CombineLatest(CombineSteps.ConvertAll(step => step.RunStep())).Select(static values => values.All(static value => value));
}

/// Opens the login scene, which begins the login by itself.
public sealed class GameStartStep_UISceneManager : IGameStartStep
{
    public Observable<bool> RunStep()
    {
        LogIn().Forget();
        return Observable.Return(Assets.Make("LoginScene") is not null);
    }

    private static async Task LogIn()
    {
        await BWKelvarManager.Instance.Initialize();
        var result = await NetworkManager.Instance.Connect(ClientData.GateWayServerIp, "", GatewayConnector.EConnectionMode.Auth);
        Log.Info(result.Success ? "The game server has told everything." : "The game server cannot be reached.");
    }
}
