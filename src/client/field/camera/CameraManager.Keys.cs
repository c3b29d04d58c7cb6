using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>The arrow keys, or W, A, S and D, move the map; plus and minus zoom.</summary>
public sealed partial class CameraManager
{
    // Heights of the view in a second, and notches of the wheel.
    private const float KeyPace = 1.2f;
    private const float KeyNotches = 7;

    // The share of a change of pace that is still to come after a second.
    private const float KeyRest = 1e-5f;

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
        // Panels beside things go, as they do when a finger moves the map. Windows stay, and hold it.
        if (push != Vector2.Zero || zoom != 0)
            UIManager.Instance.CloseAllLayerPopupsOnPan();
        if (ZoomLocks.IsHeld.CurrentValue)
            push = Vector2.Zero;
        else if (zoom != 0)
            OnWheel(Screen.Size / 2, zoom * KeyNotches * TimeUtil.UnscaledDeltaTime);

        _keyPace = Vector2.Lerp(push, _keyPace, MathF.Pow(KeyRest, TimeUtil.UnscaledDeltaTime));
        if (_keyPace.Length() < 0.001f)
            _keyPace = Vector2.Zero;
        else
            MoveWithin(_keyPace * (KeyPace * ViewBox2D.Height * TimeUtil.UnscaledDeltaTime));

        static float Held(Key key, Key other) => Keys.IsDown(key) || Keys.IsDown(other) ? 1 : 0;
    }
}
