/*
 * Keeps an optional target position and shows or hides its object to match. The `Set` overloads
 * meet in the one with two coordinates, which stores the place, writes the label and shows the
 * object; a null position clears the place and hides it. A click on the button closes the windows
 * and starts the camera's flight to the stored place.
 */
using System.Numerics;

namespace Verdanth;

/// <summary>Shows coordinates on the map; a click moves the camera there. Hidden until it has a position.</summary>
public class UIPositionShortcutBase : UIWidget
{
    private Label? PositionText;

    [Required]
    private UIORVEKButton PositionButton;
    private Vector2? _targetPosition;

    public void Set(float x, float y)
    {
        _targetPosition = new Vector2(x, y);
        PositionText.SetTextSafe(_targetPosition.Value.ToCoordinateString());
        Owner.Active = true;
    }

    /// <summary>Sets the position; null hides this.</summary>
    public void Set(Vector2? position)
    {
        if (position is { } place)
            Set(place.X, place.Y);
        else
            (_targetPosition, Owner.Active) = (null, false);
    }

    /// <summary>
    /// Drops Z: (3, 4, 9) becomes the place (3, 4).
    /// </summary>
    [Listed]
    public void Set(Vector3 position) => Set(position.X, position.Y);

    public void MoveToPosition()
    {
        if (_targetPosition is not { } place)
            return;
        UIManager.Instance.CloseAll();
        WorldTravel.FlyTo(place, CameraActionTargetType.PositionInMail).Forget();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        PositionButton.OnClick.Listen(Life, MoveToPosition);
        // A position may have been set before creation, so only an object without one is hidden
        // here.
        if (_targetPosition is null)
            Owner.Active = false;
    }
}
