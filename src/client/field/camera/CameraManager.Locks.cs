using R3;

namespace Verdanth;

/// <summary>
/// Locks of the camera, of the player's zoom and of the requests to the server about the map. Each lock is a token that its owner disposes
/// once.
/// </summary>
public sealed partial class CameraManager
{
    private readonly Holds _cameraLocks = new("Camera");
    private readonly Holds _mapSyncPauses = new("MapSync");
    private IDisposable? _inputBlock;

    /// <summary>Locks of the player's zoom. While at least one is held, the player cannot zoom; the game itself can.</summary>
    public Holds ZoomLocks { get; } = new("Zoom", suspiciousSeconds: 0);

    public bool CameraLocked => IsLocked.CurrentValue;

    /// <summary>Whether the game holds the camera, so that the player cannot move it.</summary>
    public ReadOnlyReactiveProperty<bool> IsLocked => _cameraLocks.IsHeld;

    /// <summary>Whether the camera flies or glides, so that the server is not asked about each position on its way.</summary>
    public ReadOnlyReactiveProperty<bool> MapSyncPaused => _mapSyncPauses.IsHeld;

    /// <summary>
    /// Keeps the player from moving the camera until the returned token is disposed or the player leaves the field. The listeners of
    /// `AddLODChangedListener` learn of a new zoom level only after that.
    /// </summary>
    public IDisposable LockCamera(string reason) => _cameraLocks.Take(_stay, reason);

    private void OnCameraLock(bool isLocked)
    {
        _inputBlock?.Dispose();
        _inputBlock = isLocked ? UIManager.Instance.BlockInput(InputBlockUI.EStyle.OnlyInput, "Camera") : null;
        AnnounceLevel();
    }
}
