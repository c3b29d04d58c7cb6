using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>The arrow keys, or W, A, S and D, move the map; plus and minus zoom.</summary>
public sealed partial class CameraManager
{
    // Speed of the map while a key is held, in heights of the view per second.
    private const float KeyPace = 1.2f;

    // Speed of zooming while a key is held, in notches of the wheel per second.
    private const float KeyZoomPace = 7;

    // How softly the map starts and stops: the part of a change of speed that is left after a second.
    private const float KeySmoothing = 1e-5f;

    // The present speed, as a part of `KeyPace` in each direction.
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
        // Panels beside map objects close, as they do when a finger moves the map. Windows stay open, and those that lock the zoom also
        // keep the map in place.
        if (push != Vector2.Zero || zoom != 0)
            UIManager.Instance.CloseAllLayerPopupsOnPan();
        if (ZoomLocks.IsHeld.CurrentValue)
            push = Vector2.Zero;
        else if (zoom != 0)
            OnWheel(Screen.Size / 2, zoom * KeyZoomPace * TimeUtil.UnscaledDeltaTime);

        _keyPace = Vector2.Lerp(push, _keyPace, MathF.Pow(KeySmoothing, TimeUtil.UnscaledDeltaTime));
        if (_keyPace.Length() < 0.001f)
            _keyPace = Vector2.Zero;
        else
            MoveWithin(_keyPace * (KeyPace * ViewBox2D.Height * TimeUtil.UnscaledDeltaTime));

        static float Held(Key key, Key other) => Keys.IsDown(key) || Keys.IsDown(other) ? 1 : 0;
    }
}
