using Engine;
using R3;

namespace Verdanth;

/// <summary>Who holds the camera, the player's zoom or the map's exchange with the server. All are tokens: dispose them once.</summary>
public sealed partial class CameraManager
{
    private readonly Holds _cameraLocks = new("Camera");
    private readonly Holds _mapSyncPauses = new("MapSync");
    private IDisposable? _inputBlock;

    /// <summary>While anybody holds it, the player cannot zoom; what the game itself does can.</summary>
    public Holds ZoomLocks { get; } = new("Zoom", suspiciousSeconds: 0);

    public bool CameraLocked => IsLocked.CurrentValue;

    /// <summary>The camera moves by itself, and takes no finger.</summary>
    public ReadOnlyReactiveProperty<bool> IsLocked => _cameraLocks.IsHeld;

    /// <summary>The view point is in flight: the server is not asked what stands below it.</summary>
    public ReadOnlyReactiveProperty<bool> MapSyncPaused => _mapSyncPauses.IsHeld;

    /// <summary>
    /// Keeps the player's fingers off, and level changes from their listeners, until the token is disposed. A change of the field ends it
    /// too.
    /// </summary>
    public IDisposable LockCamera(string reason) => _cameraLocks.Take(_stay, reason);

    private void OnCameraLock(bool isLocked)
    {
        _inputBlock?.Dispose();
        _inputBlock = isLocked ? UIManager.Instance.BlockInput(InputBlockUI.EStyle.OnlyInput, "Camera") : null;
        AnnounceLevel();
    }
}
