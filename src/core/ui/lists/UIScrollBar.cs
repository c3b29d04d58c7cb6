using System.Numerics;

namespace Verdanth;

/// <summary>
/// Shows how far a list is scrolled, and scrolls it when the thumb is dragged or the bar is tapped. Hidden while the whole list is in view.
/// </summary>
public sealed class UIScrollBar : Component, ITakesDrag, ITakesClick
{
    private const float LeastThumbLength = 24;

    private ScrollView? _scrollRect;

    [Required]
    private SceneObject _thumb;
    private SceneObject? _track;
    private (float Place, float Part, float Length) _shown;
    private float _grabbedAt,
        _placeWhenGrabbed;

    private float Length => Owner.MakeRect().Height;
    private float ThumbLength => Math.Max(LeastThumbLength, _scrollRect!.ShownPart.Y * Length);

    public void OnBeginDrag(Finger finger) =>
        (_grabbedAt, _placeWhenGrabbed) = (Owner.MakeRect().FromScreen(finger.Point).Y, _scrollRect?.Place.Y ?? 0);

    public void OnDrag(Finger finger)
    {
        if (_scrollRect is not null)
            GoTo(_placeWhenGrabbed, Owner.MakeRect().FromScreen(finger.Point).Y - _grabbedAt);
    }

    public void OnEndDrag(Finger finger) { }

    /// <summary>Scrolls so that the thumb's middle is where the bar was tapped.</summary>
    public void OnClick(Finger finger)
    {
        if (_scrollRect is not null)
            GoTo(0, Owner.MakeRect().FromScreen(finger.Point).Y - Owner.MakeRect().Local.Y - ThumbLength / 2);
    }

    private void GoTo(float place, float moved)
    {
        var way = Length - ThumbLength;
        if (way > 0)
            _scrollRect!.Place = _scrollRect.Place with { Y = Math.Clamp(place + moved / way, 0, 1) };
    }

    protected override void OnLateFrame()
    {
        if (_scrollRect is null)
            return;
        var now = (_scrollRect.Place.Y, _scrollRect.ShownPart.Y, Length);
        if (now == _shown)
            return;
        _shown = now;
        _thumb.Active = now.Item2 < 1;
        _track.SetActiveSafe(_thumb.Active);
        var rect = _thumb.MakeRect();
        var (thumb, way) = (ThumbLength, Length - ThumbLength);
        (rect.AnchorMin, rect.AnchorMax, rect.Pivot) = (Vector2.Zero, Vector2.UnitX, new Vector2(0.5f, 0));
        (rect.Extra, rect.Offset) = (new Vector2(0, thumb), new Vector2(0, now.Item1 * way));
    }
}
