using System.Numerics;

namespace Verdanth;

/// <summary>The arrow keys, or W, A, S and D, move the map; plus and minus zoom.</summary>
public sealed partial class CameraManager
{
    // How fast the map moves while a key is held: by this many times the screen's height in a second.
    private const float KeyPace = 1.2f;

    // How fast a held key zooms: as fast as the mouse's wheel does if it is turned by this many notches in a second.
    private const float KeyZoomPace = 7;

    // How softly the map starts and stops when a key is pressed or released. The smaller the number, the sooner the map has its new speed.
    private const float KeySmoothing = 1e-5f;

    // The present speed, as a fraction of `KeyPace` in each direction.
    private Vector2 _keyPace;

    private void MoveByKeys()
    {
        var (push, zoom) = (Vector2.Zero, 0f);
        if (CameraControlMode == ECameraControlMode.Field && !CameraLocked && Keys.Field is null && !TutorialManager.HoldsInput)
        {
            push = Geometry.Direction(
                new Vector2(Held(Key.Right, Key.D) - Held(Key.Left, Key.A), Held(Key.Up, Key.W) - Held(Key.Down, Key.S))
            );
            zoom = Held(Key.Equal, Key.PadAdd) - Held(Key.Minus, Key.PadSubtract);
        }
        // Moving the map by keys closes the panels beside map objects, as a drag does. Windows stay open.
        if (push != Vector2.Zero || zoom != 0)
            UIManager.Instance.CloseAllLayerPopupsOnPan();
        // Panels that are still open let the map move, as under a finger. Windows and other locks don't.
        if (push != Vector2.Zero && ZoomLocks.Reasons.Any(static reason => reason != UILayerPopupBase.LockReason))
            push = Vector2.Zero;
        if (zoom != 0 && !ZoomLocks.IsHeld.CurrentValue)
            OnWheel(Screen.Size / 2, zoom * KeyZoomPace * TimeUtil.UnscaledDeltaTime);

        _keyPace = Vector2.Lerp(push, _keyPace, MathF.Pow(KeySmoothing, TimeUtil.UnscaledDeltaTime));
        if (_keyPace.Length() < 0.001f)
            _keyPace = Vector2.Zero;
        else
            MoveWithin(_keyPace * (KeyPace * ViewBox2D.Height * TimeUtil.UnscaledDeltaTime));

        static float Held(Key key, Key other) => Keys.IsDown(key) || Keys.IsDown(other) ? 1 : 0;
    }
}
