using System.Numerics;

namespace Verdanth;

/// What the camera does when the game is there again.
public enum EInitCameraAction { ZoomInMyCity, SvSTeleport, WorldVisit }

/// Why the game is torn down, and where it goes on afterwards.
public sealed record FlushGameStateParam
{
    public GameStarter.EFlushMode FlushMode { get; private init; }

    /// Covers the screen meanwhile.
    public string? LoadingSceneName { get; private init; }

    public EInitCameraAction InitCameraAction { get; private init; }

    /// On the world's map.
    public Vector2 InitCameraPosition { get; private init; }

    public long InitCameraObjectId { get; private init; }
    public string? InitToastId { get; private init; }

    /// From the start-up scene on, with everything loaded anew.
    public static FlushGameStateParam Restart() => new() { FlushMode = GameStarter.EFlushMode.Restart, LoadingSceneName = "RestartLoading" };

    /// Keeps design data and language, and logs in by itself.
    public static FlushGameStateParam Reconnect() => new() { FlushMode = GameStarter.EFlushMode.Reconnect, LoadingSceneName = "ReconnectLoading" };

    /// To the world of a season, or back from it.
    public static FlushGameStateParam MoveServer() => Reconnect() with { InitCameraAction = EInitCameraAction.SvSTeleport };

    public static FlushGameStateParam WorldVisit(Vector2? position = null, string? toastId = null) => Reconnect() with
    {
        InitCameraAction = position is null ? EInitCameraAction.ZoomInMyCity : EInitCameraAction.WorldVisit,
        InitCameraPosition = position ?? default,
        InitToastId = toastId,
    };

    public static FlushGameStateParam WorldVisit(long objectId) => Reconnect() with { InitCameraAction = EInitCameraAction.WorldVisit, InitCameraObjectId = objectId };

    public static FlushGameStateParam Quit() => new() { FlushMode = GameStarter.EFlushMode.Quit };
}
