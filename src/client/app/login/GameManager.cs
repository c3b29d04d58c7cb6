using System.Numerics;
using Engine;
using R3;
using Verdanth.Entries;

namespace Verdanth;

/// <summary>Leads from the server's last word of the login into the game, and knows how the connection is.</summary>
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

    // Who comes to the map waits for it to load first.
    private const double SettlingSeconds = 10;

    // So long the title waits for pictures.
    private const double LongestTitle = 5;

    // So long the title takes to fade away, in frames and in seconds, and the clouds behind it are closed.
    private const int FramesOfFading = 6;
    private const double SecondsOfFading = 0.25;

    private readonly Lifetime _watching = new();
    private bool _isEndLogin;
    private double _onMapSince = double.PositiveInfinity;

    /// <summary>Watches the frame rate from the end of the login on.</summary>
    public FPSUpdater? FPSUpdater { get; private set; }

    public EConnectionState ConnectionState { get; set; }

    /// <summary>The player is in the game, and the connection holds.</summary>
    public bool IsEndLogin => _isEndLogin && ConnectionState == EConnectionState.Connected;

    /// <summary>The server has told everything about the player.</summary>
    public void EndLogin()
    {
        ConnectionState = EConnectionState.Connected;
        _isEndLogin = true;
        StaticNetworkInfo.Reset();
        Try(ReddotManager.Instance.EndLogin);
        // A visit shows the other world by itself.
        if (SocialServerManager.Instance.SocialState == SocialServerManager.ESocialState.Visit)
            NetworkManager.Instance.OnSocialLogined();
        else
            EnterGame(GameStarter.CancellationTokenOnGameExit).Forget();
    }

    /// <summary>What is on the map may have changed while the connection was away, and a purchase may have got lost with it.</summary>
    public void OnReconnectEstablished()
    {
        ConnectionState = EConnectionState.Connected;
        // The purchase learns first that nobody will answer it.
        Util.DelayedCall(PackageManager.Instance.PurchaseRestore, 1);
        FieldObjectContextManager.Instance.DestroyAllFieldObjects(EDestroyReason.DeleteLatest);
        FilterViewTerrainManager.Instance.TellView();
        FieldObjectContextManager.Instance.ResyncObject();
    }

    /// <summary>The name of a colour for a label.</summary>
    [Listed]
    public static string GetConnectionStateColor(EConnectionState state) =>
        state switch
        {
            EConnectionState.Connecting => "cyan",
            EConnectionState.Connected => "lime",
            EConnectionState.Failed => "red",
            _ => "white",
        };

    protected override void OnDestroyed()
    {
        _watching.Dispose();
        base.OnDestroyed();
    }

    // What one feature makes of the moment must not keep the player out.
    private static async Task EnterGame(CancellationToken exit)
    {
        var platform = BWKelvarManager.Instance;
        Try(platform.StartSendAssignInfoUser);
        Try(() => platform.TrackEvent("007_CharacterSelect"));
        Try(() => platform.TrackEvent("008_GameStart"));
        GameFeatures.Tell(static feature => feature.EndLogin());

        // Nothing opens over empty ground.
        await Wait.Until(static () => ConstructionManager.Instance.Tiler is not null, exit);
        GameFeatures.Tell(static feature => feature.CityBuilt());

        // A change to another scene may still run, and requests during one are refused.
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

    // Who comes home sees the city first, out of clouds, and its buttons when it stands.
    private static async Task ShowWorld(EInitCameraAction action, CancellationToken exit)
    {
        var isHome = action == EInitCameraAction.ZoomInMyCity;
        Action expect = isHome ? ViewPictures.ExpectCity : ViewPictures.ExpectHome;
        BeginAt(action);
        // All that the first flight shows comes while the title is alive, and does not leave until it is seen. A city's people may come while it fades.
        var latest = GameClock.RealTime + LongestTitle;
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
        // Where frames take long, the first flight would be half over before the title has faded.
        var (seen, since) = (0, GameClock.RealTime);
        while (seen < FramesOfFading || GameClock.RealTime < since + SecondsOfFading)
        {
            expect();
            if (isHome)
                ConstructionManager.Instance.Tiler?.HideInClouds();
            (seen, since) = Screen.KeepsPicture || GameStarter.IsClouded ? (0, GameClock.RealTime) : (seen + 1, since);
            await Wait.NextFrame(exit);
        }
        Assets.EndStart();
    }

    // The camera stands where its way begins.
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

    /// <summary>Where the camera goes when a world has been entered.</summary>
    public static async Task PlayCameraAction(EInitCameraAction action, Vector2 position, long objectId)
    {
        var settings = CameraSettingResource.Instance;
        // A flight also ends when the game does.
        var exit = GameStarter.CancellationTokenOnGameExit;
        switch (action)
        {
            case EInitCameraAction.ZoomInMyCity:
                await settings.TryCameraAction(CameraActionTargetType.MyVillage);
                break;
            case EInitCameraAction.SvSTeleport:
                await settings.TryCameraAction(CameraActionTargetType.ServerMoveFieldCenter);
                exit.ThrowIfCancellationRequested();
                // The city is set down as the camera comes to it.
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

    // The player can play meanwhile.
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

    // Once: from then on the player has a switch for it. Only troops in view can be to blame.
    private void Simplify()
    {
        if (
            ForcedTutorialManager.IsLeading
            || Options.Simplification
            || Options.IsShowSimplificationUI
            || GameClock.RealTime < _onMapSince + SettlingSeconds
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
