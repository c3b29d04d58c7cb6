using System.Numerics;
using R3;
using Verdanth.Entries;

namespace Verdanth;

/// <summary>Leads the player from the end of the login into the game, and knows the connection's state.</summary>
public sealed class GameManager : ComponentSingleton<GameManager>
{
    public enum EConnectionState
    {
        Ready,
        Connecting,
        Connected,
        Failed,
    }

    internal const string MainScene = "DefaultScene";

    private static readonly Vector2 WorldCentre = new(4000);

    // For this time after the camera has come to the map, a low frame rate does not simplify the graphics, since the map is still loading.
    private const double MapLoadingSeconds = 10;

    // The longest time for which the title stays because images are still loading.
    private const double LongestTitleSeconds = 5;

    // The title fades for at least this many frames and at least this many seconds. The city stays hidden in clouds until then.
    private const int FadeFrames = 6;
    private const double FadeSeconds = 0.25;

    private readonly Lifetime _watching = new();
    private bool _isEndLogin;
    private double _onMapSince = double.PositiveInfinity;

    /// <summary>Watches the frame rate; null until the player is in the game.</summary>
    public FPSUpdater? FPSUpdater { get; private set; }

    public EConnectionState ConnectionState { get; set; }

    /// <summary>True from the end of the login on, as long as the connection works. The main screen may not be open yet.</summary>
    public bool IsEndLogin => _isEndLogin && ConnectionState == EConnectionState.Connected;

    /// <summary>Called when the server has sent everything about the player.</summary>
    public void EndLogin()
    {
        ConnectionState = EConnectionState.Connected;
        _isEndLogin = true;
        StaticNetworkInfo.Reset();
        Try(ReddotManager.Instance.EndLogin);
        // On a visit, `OnSocialLogined` makes `SocialServerManager` show the other world.
        if (SocialServerManager.Instance.SocialState == SocialServerManager.ESocialState.Visit)
            NetworkManager.Instance.OnSocialLogined();
        else
            EnterGame(GameStarter.CancellationTokenOnGameExit).Forget();
    }

    /// <summary>
    /// Asks for all map objects again, since they may have changed while the connection was lost. Also restores a purchase whose
    /// confirmation may have been lost.
    /// </summary>
    public void OnReconnectEstablished()
    {
        ConnectionState = EConnectionState.Connected;
        // Waits a second, so that a purchase whose request was lost can end first: `PurchaseRestore` does nothing before that.
        Util.DelayedCall(PackageManager.Instance.PurchaseRestore, 1);
        FieldObjectContextManager.Instance.DestroyAllFieldObjects(EDestroyReason.DeleteLatest);
        FilterViewTerrainManager.Instance.TellView();
        FieldObjectContextManager.Instance.ResyncObject();
    }

    /// <summary>Returns the name of a colour that shows the connection's state in a label.</summary>
    [Listed]
    public static string GetConnectionStateColor(EConnectionState state) =>
        state switch
        {
            EConnectionState.Connecting => "cyan",
            EConnectionState.Connected => "lime",
            EConnectionState.Failed => "red",
            _ => "white",
        };

    protected override void OnCreated()
    {
        base.OnCreated();
        Runtime.Current.Resumed.Listen(Life, OnResumed);
    }

    protected override void OnDestroyed()
    {
        _watching.Dispose();
        base.OnDestroyed();
    }

    // Logs in again when the machine has slept for long, since the server tells only then which events are on.
    private void OnResumed(double missedSeconds)
    {
        if (_isEndLogin && missedSeconds > SessionRules.LongestBreak.TotalSeconds)
            LogInAgain(GameStarter.CancellationTokenOnGameExit).Forget();
    }

    // Does the same as when the connection is lost for good. A stage of the adventure ends first, and a network that was asleep, too, may
    // take some seconds to come back.
    private static async Task LogInAgain(CancellationToken exit)
    {
        await Wait.Until(static () => AdventureFieldStateMachine.Current is null, exit);
        await NetworkManager.Instance.GatewayConnector.WaitUntilThere(exit);
        NetworkManager.Instance.OnLost(EConnector.Social);
    }

    // Exceptions are caught at each step, since a fault in one feature must not keep the player out of the game.
    private static async Task EnterGame(CancellationToken exit)
    {
        var platform = BWKelvarManager.Instance;
        Try(platform.StartSendAssignInfoUser);
        Try(() => platform.TrackEvent("007_CharacterSelect"));
        Try(() => platform.TrackEvent("008_GameStart"));
        GameFeatures.Tell(static feature => feature.EndLogin());

        // No window may open before the player's city has been created.
        await Wait.Until(static () => ConstructionManager.Instance.Tiler is not null, exit);
        GameFeatures.Tell(static feature => feature.CityBuilt());

        // Another change of scene may still run, and `OpenScene` would do nothing meanwhile.
        var scenes = UISceneManager.Instance;
        await Wait.Until(() => !scenes.IsSceneChanging, exit);
        var flush = GameStarter.FlushGameStateParam;
        try
        {
            await ShowWorld(flush.InitCameraAction, exit);
            await PlayCameraAction(flush.InitCameraAction, flush.InitCameraPosition, flush.InitCameraObjectId);
        }
        finally
        {
            scenes.ShowCurrentUIScene(nameof(EnterGame));
        }
        exit.ThrowIfCancellationRequested();
        GameFeatures.Tell(static feature => feature.Arrived());
        WindowsAhead.Read(exit).Forget();
        Task.Run(Font.Default.OpenAhead, exit).Forget();
        Try(ReddotManager.Instance.EndEntering);
        Try(Instance.WatchFrameRate);
        if (flush.InitToastId is { Length: > 0 } toast)
            Try(() => UIToastManager.Instance.ShowToast(toast));
    }

    // Opens the main screen and waits until the title has faded. At home, the city then comes out of clouds; the main screen's buttons stay
    // hidden until the camera has arrived.
    private static async Task ShowWorld(EInitCameraAction action, CancellationToken exit)
    {
        var isHome = action == EInitCameraAction.ZoomInMyCity;
        Action expect = isHome ? ViewPictures.ExpectCity : ViewPictures.ExpectHome;
        BeginAt(action);
        // Loads the images that the camera's first flight shows, behind the title. They are requested in every frame, since unused images
        // are unloaded. Those of the city's people are loaded later, while the title fades.
        var latest = GameClock.RealTime + LongestTitleSeconds;
        do
        {
            if (isHome)
                VillageManager.Instance.MyVillage?.ExpectPictures();
            else
                expect();
            await Wait.NextFrame(exit);
        } while (Assets.ArePicturesComing && GameClock.RealTime < latest);
        var scenes = UISceneManager.Instance;
        await scenes.OpenScene(MainScene, _ => scenes.HideCurrentUIScene(nameof(EnterGame))).WaitAsync(exit);
        NetworkManager.Instance.OnSocialLogined();
        GameFeatures.Tell(static feature => feature.Entered());
        // Waits until the title has faded, since on a slow computer it would otherwise hide half of the camera's first flight.
        var (seen, since) = (0, GameClock.RealTime);
        while (seen < FadeFrames || GameClock.RealTime < since + FadeSeconds)
        {
            expect();
            if (isHome)
                ConstructionManager.Instance.Tiler?.HideInClouds();
            (seen, since) = Screen.KeepsPicture || GameStarter.IsClouded ? (0, GameClock.RealTime) : (seen + 1, since);
            await Wait.NextFrame(exit);
        }
        Assets.EndStart();
    }

    // Puts the camera where its first flight begins.
    private static void BeginAt(EInitCameraAction action)
    {
        var camera = CameraManager.Instance;
        switch (action)
        {
            case EInitCameraAction.ZoomInMyCity:
                camera.StandOverCity();
                break;
            case EInitCameraAction.SvSTeleport:
                camera.SetViewPointOnField(camera.WorldBounds.Centre);
                break;
            case EInitCameraAction.WorldVisit:
                camera.SetViewPointOnField(WorldCentre);
                camera.DistanceFromViewPoint = CameraSettingResource.Instance.GetMaxDistanceFromViewPoint();
                break;
        }
    }

    /// <summary>Moves the camera when a world has been entered.</summary>
    public static async Task PlayCameraAction(EInitCameraAction action, Vector2 position, long objectId)
    {
        var settings = CameraSettingResource.Instance;
        // A camera flight also ends when the game is torn down, so `exit` is checked after each.
        var exit = GameStarter.CancellationTokenOnGameExit;
        switch (action)
        {
            case EInitCameraAction.ZoomInMyCity:
                await settings.TryCameraAction(CameraActionTargetType.MyVillage);
                break;
            case EInitCameraAction.SvSTeleport:
                await settings.TryCameraAction(CameraActionTargetType.ServerMoveFieldCenter);
                exit.ThrowIfCancellationRequested();
                // The city's arrival is shown while the camera flies to it.
                WelcomeToOtherServer(exit).Forget();
                await settings.TryCameraAction(CameraActionTargetType.ServerMoveCity);
                break;
            case EInitCameraAction.WorldVisit:
                TerrainManager.Instance.EntryToastLock = true;
                BeginAt(action);
                await Wait.RealSeconds(WorldVisitSetting.Instance.CameraActionDelayTime, exit);
                TerrainManager.Instance.EntryToastLock = false;
                var summary = MyTroopContextMananger.Instance.LatestTroopTargetSummaryData.GetValueOrDefault(objectId);
                if (objectId != 0 && summary is null)
                    await settings.TryCameraAction(CameraActionTargetType.MyVillage);
                else
                    await settings.TryCameraAction(
                        CameraActionTargetType.WorldChangeEnd,
                        CameraSettingResource.CameraActionAdditionalParam.Create(summary?.position ?? position)
                    );
                break;
        }
    }

    // Shows how the city arrives on the battlefield of the kingdoms' war, or back home.
    private static async Task WelcomeToOtherServer(CancellationToken exit)
    {
        if (MyCharacterContextManager.Instance.MyCityData is { } city)
            await FieldObjectConstructionManager.Instance.PlaySvSArrivalTeleportFX(city.ObjectId, city.Position);
        exit.ThrowIfCancellationRequested();
        if (MyCharacterContextManager.Instance.InSvSServer())
            UISceneManager.Instance.ShowSvsEnterToast(true);
    }

    private void WatchFrameRate()
    {
        var options = OptionsResource.Instance;
        _watching.Clear();
        FPSUpdater = new FPSUpdater(
            () => options.GetFrameRate(Options.GraphicFrame),
            options.TargetFPSRatioForSimplification,
            options.PoorDurationForSimplification,
            Simplify
        ).EndWith(_watching);
        FPSUpdater.Start();
        CameraManager
            .Instance.CurrentLodReactive.Prepend(CameraManager.Instance.CurrentLod)
            .Select(LODViewResource.IsFieldView)
            .DistinctUntilChanged()
            .Subscribe(_watching, showsTroops => _onMapSince = showsTroops ? GameClock.RealTime : double.PositiveInfinity);
    }

    // Draws troops in a simpler way on a slow computer. Only done while troops are in view, since nothing else would become faster, and
    // only once: from then on the player has a switch for it.
    private void Simplify()
    {
        if (
            ForcedTutorialManager.IsLeading
            || Options.Simplification
            || Options.IsShowSimplificationUI
            || GameClock.RealTime < _onMapSince + MapLoadingSeconds
            || !ShowsTroops()
        )
            return;
        Options.Simplification = true;
        UIToastManager.Instance.ShowToast("TroopSimplificationActivated");
    }

    private static bool ShowsTroops()
    {
        var view = CameraManager.Instance.ViewBox2D;
        return FieldObjectManager.Instance.FieldObjects.Values.Any(one =>
            one.FieldObjectData is FieldObjectTroop && view.Contains(one.GetWorldPosition())
        );
    }

    private static void Try(Action hook)
    {
        try
        {
            hook();
        }
        catch (Exception e)
        {
            Log.Exception(e, nameof(EndLogin));
        }
    }
}
