using System.Numerics;

namespace Verdanth;

/// <summary>
/// A layer popup that stays beside its target on the map, on the side with the most room. It closes when the target leaves the screen.
/// </summary>
public class UIDirectionPopupBase : UILayerPopupBase
{
    public enum EDirection
    {
        Left,
        Right,
        Top,
        Bottom,
    }

    /// <summary>How the popup is placed when it is on one side of its target.</summary>
    [Inline]
    public sealed class DirectionSerializeField
    {
        public EDirection Direction;
        public Vector2 Pivot,
            Offset;

        /// <summary>Points from the popup at its target.</summary>
        public SceneObject? Arrow;
    }

    // The gap between the popup and its target, and between the popup and the screen's edge, in canvas units.
    private const float Gap = 12;

    // The least distance of the arrow from the popup's corners, in canvas units.
    private const float ArrowMargin = 32;

    // Heights of the main screen's bars, which the popup does not cover, in canvas units.
    private const float TopBar = 56;
    private const float BottomBar = 100;

    // The gap between the popup and the icons of events in the upper right corner, in canvas units.
    private const float EventsGap = 6;

    private List<DirectionSerializeField> DirectionData = [];
    private EDirection _direction;
    private Vector3? _point;
    private Vector2 _offset;

    private bool _hasLeft;

    /// <summary>
    /// Whether the popup's target has been on the screen. When the popup opens, the camera may still be on its way there.
    /// </summary>
    protected bool WasSeen { get; private set; }

    public void SetPoint(Vector3 worldPoint)
    {
        _point = worldPoint;
        WasSeen = _hasLeft = false;
        Choose(DirectionOf(UIManager.Instance.GameWorldPositionToScreenPoint(worldPoint), UIManager.Instance.ScreenSize));
        Follow();
    }

    /// <summary>Returns the side of the point with the most room. Of equal ones it is the first of left, right, top and bottom.</summary>
    public static EDirection DirectionOf(Vector2 point, Vector2 screen)
    {
        Span<int> room = [(int)point.X, (int)(screen.X - point.X), (int)(screen.Y - point.Y), (int)point.Y];
        var best = 0;
        for (var side = 1; side < room.Length; side++)
            if (room[side] > room[best])
                best = side;
        return (EDirection)best;
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _disposables.Add(UIToastManager.Instance.KeepFree(Owner));
    }

    protected override void CacheComponents()
    {
        base.CacheComponents();
        var rect = Owner.MakeRect();
        rect.AnchorMin = rect.AnchorMax = Vector2.Zero;
    }

    // Runs after the camera has moved.
    protected override void OnLateFrame()
    {
        Follow();
        if (_hasLeft && !StaysOpen)
            Close();
    }

    // Chooses the side with the most room, but does not switch back and forth while the target is near the middle of the screen.
    private void FindDirection(Vector2 point)
    {
        var screen = UIManager.Instance.ScreenSize;
        var best = DirectionOf(point, screen);
        if (
            best != _direction
            && DirectionOf(point - new Vector2(Gap), screen) == best
            && DirectionOf(point + new Vector2(Gap), screen) == best
        )
            Choose(best);
    }

    private void Choose(EDirection direction)
    {
        _direction = direction;
        if (DirectionData.Find(data => data.Direction == direction) is { } chosen)
        {
            Owner.MakeRect().Pivot = chosen.Pivot;
            _offset = chosen.Offset;
        }
        foreach (var data in DirectionData)
            data.Arrow.SetActiveSafe(data.Direction == direction);
    }

    /// <summary>Puts the popup beside its target.</summary>
    protected virtual void Follow()
    {
        if (_point is { } point)
            Owner.MakeRect().Offset = UIManager.Instance.GameWorldPositionToScreenPoint(point) + _offset;
    }

    protected void StayInTheMiddle()
    {
        var rect = Owner.MakeRect();
        rect.Offset = (UIManager.Instance.ScreenSize - rect.Size) / 2 + rect.Pivot * rect.Size;
        foreach (var data in DirectionData)
            data.Arrow.SetActiveSafe(false);
    }

    /// <summary>Returns how far the popup's lower edge is above a position on the map, in canvas units.</summary>
    internal float FootAbove(Vector2 place) =>
        Owner.MakeRect().OnScreen.Y / UIManager.Instance.RootCanvas.Scale
        - UIManager.Instance.GameWorldPositionToScreenPoint(place.X, place.Y).Y;

    /// <summary>
    /// Puts the popup beside a target of that radius, in map units, without covering it, and keeps the popup on the screen. `footAbove` is
    /// only used left and right of the target: how far the popup's lower edge is above the target, in canvas units. With null the popup's
    /// pivot decides.
    /// </summary>
    protected void StayBeside(Vector2 place, float radius, float? footAbove = null)
    {
        var (ui, rect) = (UIManager.Instance, Owner.MakeRect());
        var middle = ui.GameWorldPositionToScreenPoint(place.X, place.Y);
        var isSeen = middle == Vector2.Clamp(middle, Vector2.Zero, ui.ScreenSize);
        _hasLeft = WasSeen && !isSeen;
        WasSeen |= isSeen;
        FindDirection(middle);
        // From the target towards the popup: the pivot is on the target's side.
        var away = (new Vector2(0.5f) - rect.Pivot) * 2;
        var corner =
            middle
            + away * (Vector2.Distance(middle, ui.GameWorldPositionToScreenPoint(place.X + radius, place.Y)) + Gap)
            - rect.Pivot * rect.Size;
        if (footAbove is { } foot && _direction is EDirection.Left or EDirection.Right)
            corner.Y = middle.Y + foot;
        var least = new Vector2(Gap, BottomBar);
        corner = Vector2.Clamp(corner, least, Vector2.Max(least, ui.ScreenSize - rect.Size - new Vector2(Gap, TopBar)));
        if (corner.X + rect.Width > ui.ScreenSize.X - HudRim.Events.X)
            corner.Y = MathF.Max(least.Y, MathF.Min(corner.Y, ui.ScreenSize.Y - rect.Height - HudRim.Events.Y - EventsGap));
        rect.Offset = corner + rect.Pivot * rect.Size;
        PointAt(middle - corner - rect.Size / 2);
    }

    // Moves the arrow along the popup's side to where the target is, since the screen's edges may have pushed the popup aside. Hides the
    // arrow when the target lies beyond the side's end: it would point at something else.
    private void PointAt(Vector2 fromCentre)
    {
        if (DirectionData.Find(data => data.Direction == _direction)?.Arrow is not { } arrow)
            return;
        var (rect, arrowRect) = (Owner.MakeRect(), arrow.MakeRect());
        // The popup has no size before its first layout.
        var reach = Vector2.Max(Vector2.Zero, rect.Size / 2 - new Vector2(ArrowMargin));
        var isBeside = _direction is EDirection.Left or EDirection.Right;
        arrow.Active = isBeside ? MathF.Abs(fromCentre.Y) <= rect.Height / 2 : MathF.Abs(fromCentre.X) <= rect.Width / 2;
        arrowRect.Offset = isBeside
            ? new Vector2(arrowRect.Offset.X, Math.Clamp(fromCentre.Y, -reach.Y, reach.Y))
            : new Vector2(Math.Clamp(fromCentre.X, -reach.X, reach.X), arrowRect.Offset.Y);
    }
}
