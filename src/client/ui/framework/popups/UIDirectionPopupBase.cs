using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>
/// A layer popup that stays beside a point of the map, on the side with the most room. It closes when the view leaves what it is about.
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

    /// <summary>How the popup stands on one side of its point.</summary>
    [Inline]
    public sealed class DirectionSerializeField
    {
        public EDirection Direction;
        public Vector2 Pivot,
            Offset;

        /// <summary>Points at what the popup is about.</summary>
        public SceneObject? Arrow;
    }

    // Between the popup and what it is about, and between it and the edge of the screen.
    private const float Gap = 12;

    // An arrow on it keeps so far from its corners.
    private const float Corner = 32;

    // The main screen's bars stay free.
    private const float TopBar = 56;
    private const float BottomBar = 100;

    // The events in the upper right corner too, where there is room so far below them.
    private const float BelowEvents = 6;

    private List<DirectionSerializeField> DirectionData = [];
    private EDirection _direction;
    private Vector3? _point;
    private Vector2 _offset;

    private bool _hasLeft;

    /// <summary>What it is about has been on the screen. The camera may still be on its way there when the popup opens.</summary>
    protected bool WasSeen { get; private set; }

    public void SetPoint(Vector3 worldPoint)
    {
        _point = worldPoint;
        WasSeen = _hasLeft = false;
        Choose(DirectionOf(UIManager.Instance.GameWorldPositionToScreenPoint(worldPoint), UIManager.Instance.ScreenSize));
        Follow();
    }

    /// <summary>With equal room the first of left, right, top and bottom.</summary>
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

    // After the camera has moved.
    protected override void OnLateFrame()
    {
        Follow();
        if (_hasLeft && !StaysOpen)
            Close();
    }

    // The side with the most room, but never back and forth for a thing that stands near the middle.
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

    /// <summary>Puts it beside its point.</summary>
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

    /// <summary>How far its lower edge lies above a place of the map, in canvas units.</summary>
    internal float FootAbove(Vector2 place) =>
        Owner.MakeRect().OnScreen.Y / UIManager.Instance.RootCanvas.Scale
        - UIManager.Instance.GameWorldPositionToScreenPoint(place.X, place.Y).Y;

    /// <summary>
    /// Puts it beside something of that radius, which is not to be covered, and holds it on the screen. On the left and on the right its lower
    /// edge may be told.
    /// </summary>
    protected void StayBeside(Vector2 place, float radius, float? footAbove = null)
    {
        var (ui, rect) = (UIManager.Instance, Owner.MakeRect());
        var middle = ui.GameWorldPositionToScreenPoint(place.X, place.Y);
        var isSeen = middle == Vector2.Clamp(middle, Vector2.Zero, ui.ScreenSize);
        _hasLeft = WasSeen && !isSeen;
        WasSeen |= isSeen;
        FindDirection(middle);
        // The pivot lies on the side of the thing.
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
            corner.Y = MathF.Max(least.Y, MathF.Min(corner.Y, ui.ScreenSize.Y - rect.Height - HudRim.Events.Y - BelowEvents));
        rect.Offset = corner + rect.Pivot * rect.Size;
        PointAt(middle - corner - rect.Size / 2);
    }

    // The screen's edges may have pushed the popup away from the middle of its thing: the arrow follows that along its side. Where the thing
    // lies beyond the side's end there is none, for it would point at something else.
    private void PointAt(Vector2 fromCentre)
    {
        if (DirectionData.Find(data => data.Direction == _direction)?.Arrow is not { } arrow)
            return;
        var (rect, arrowRect) = (Owner.MakeRect(), arrow.MakeRect());
        // It has no size yet before its first layout.
        var reach = Vector2.Max(Vector2.Zero, rect.Size / 2 - new Vector2(Corner));
        var isBeside = _direction is EDirection.Left or EDirection.Right;
        arrow.Active = isBeside ? MathF.Abs(fromCentre.Y) <= rect.Height / 2 : MathF.Abs(fromCentre.X) <= rect.Width / 2;
        arrowRect.Offset = isBeside
            ? new Vector2(arrowRect.Offset.X, Math.Clamp(fromCentre.Y, -reach.Y, reach.Y))
            : new Vector2(Math.Clamp(fromCentre.X, -reach.X, reach.X), arrowRect.Offset.Y);
    }
}
