using System.Numerics;

namespace Verdanth;

/// <summary>What the camera does when the game is there again.</summary>
public enum EInitCameraAction
{
    ZoomInMyCity,
    SvSTeleport,
    WorldVisit,
}

/// <summary>Why the game is torn down, and where it goes on afterwards.</summary>
public sealed record FlushGameStateParam
{
    public EFlushMode FlushMode { get; private init; }

    /// <summary>Covers the screen meanwhile.</summary>
    public string? LoadingSceneName { get; private init; }

    public EInitCameraAction InitCameraAction { get; private init; }

    /// <summary>On the world's map.</summary>
    public Vector2 InitCameraPosition { get; private init; }

    public long InitCameraObjectId { get; private init; }
    public string? InitToastId { get; private init; }

    /// <summary>From the start-up scene on, with everything loaded anew.</summary>
    public static FlushGameStateParam Restart() => new() { FlushMode = EFlushMode.Restart, LoadingSceneName = "RestartLoading" };

    /// <summary>Keeps design data and language, and logs in by itself.</summary>
    public static FlushGameStateParam Reconnect() => new() { FlushMode = EFlushMode.Reconnect, LoadingSceneName = "ReconnectLoading" };

    /// <summary>To the world of a season, or back from it.</summary>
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

    /// <summary>The same from the start-up scene on: where it ends stays.</summary>
    public FlushGameStateParam AsRestart() => this with { FlushMode = EFlushMode.Restart };

    public static FlushGameStateParam Quit() => new() { FlushMode = EFlushMode.Quit };
}
