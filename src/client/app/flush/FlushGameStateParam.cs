using System.Numerics;

namespace Verdanth;

/// <summary>The camera's first movement when the game has begun again.</summary>
public enum EInitCameraAction
{
    ZoomInMyCity,
    SvSTeleport,
    WorldVisit,
}

/// <summary>How the game is torn down, and where the player is when it begins again.</summary>
public sealed record FlushGameStateParam
{
    public EFlushMode FlushMode { get; private init; }

    /// <summary>The scene that covers the screen from the teardown until the new game has something to show; null for none.</summary>
    public string? LoadingSceneName { get; private init; }

    public EInitCameraAction InitCameraAction { get; private init; }

    /// <summary>Where the camera goes, in map units.</summary>
    public Vector2 InitCameraPosition { get; private init; }

    public long InitCameraObjectId { get; private init; }
    public string? InitToastId { get; private init; }

    /// <summary>Begins again with the start-up scene and loads everything anew.</summary>
    public static FlushGameStateParam Restart() => new() { FlushMode = EFlushMode.Restart, LoadingSceneName = "RestartLoading" };

    /// <summary>Keeps design tables and language, and logs in again automatically.</summary>
    public static FlushGameStateParam Reconnect() => new() { FlushMode = EFlushMode.Reconnect, LoadingSceneName = "ReconnectLoading" };

    /// <summary>Reconnects to the battlefield of the kingdoms' war, or from there to the player's own world.</summary>
    public static FlushGameStateParam MoveServer() => Reconnect() with { InitCameraAction = EInitCameraAction.SvSTeleport };

    public static FlushGameStateParam WorldVisit(Vector2? position = null, string? toastId = null) =>
        Reconnect() with
        {
            InitCameraAction = position is null ? EInitCameraAction.ZoomInMyCity : EInitCameraAction.WorldVisit,
            InitCameraPosition = position ?? default,
            InitToastId = toastId,
        };

    public static FlushGameStateParam WorldVisit(long objectId) =>
        Reconnect() with
        {
            InitCameraAction = EInitCameraAction.WorldVisit,
            InitCameraObjectId = objectId,
        };

    /// <summary>Returns the same parameters for a restart: the player still ends in the same place.</summary>
    public FlushGameStateParam AsRestart() => this with { FlushMode = EFlushMode.Restart };

    public static FlushGameStateParam Quit() => new() { FlushMode = EFlushMode.Quit };
}
