using System.Numerics;
using static Verdanth.UIManager;

namespace Verdanth;

/// <summary>
/// Finds the position at which the guiding hand points at an element of the interface. The fingertip touches the edge of the button, or of
/// the name below it, on the side where the hand covers least.
/// </summary>
internal sealed class HandPlace(SceneObject element, EAnchorPreset wish)
{
    // How far the fingertip of the drawn hand reaches over the edge into the button that the hand points at, in canvas units.
    private const float TipOverlap = 5;

    // The length of the tapping hand, in canvas units.
    private const float HandLength = 100;

    // The width of the tapping hand, in canvas units.
    private const float HandWidth = 49;

    // If a button's touch area ends at least this many canvas units below the button's picture, the button's name is written there.
    private const float MinNameHeight = 20;

    // The cost of choosing another side than the wished one: this much for the first side in `Sides`, twice as much for the second, and so
    // on. So a later side is chosen only if the hand covers much less there.
    private const float SideCost = 150;

    private static readonly EAnchorPreset[] Sides =
    [
        EAnchorPreset.CenterTop,
        EAnchorPreset.RightMiddle,
        EAnchorPreset.CenterBottom,
        EAnchorPreset.LeftMiddle,
        EAnchorPreset.RightBottom,
        EAnchorPreset.LeftBottom,
        EAnchorPreset.RightTop,
        EAnchorPreset.LeftTop,
    ];

    // The area of the button that the hand points at, as it was when the hand's position was last found, in canvas units.
    private Area _seenAt;

    /// <summary>The position of the drawn hand's fingertip, in canvas units.</summary>
    public Vector2 Tip { get; private set; }

    public EAnchorPreset Side { get; private set; }

    /// <summary>
    /// The area that the hand points at, in canvas units: that of the button to which `element` belongs, or of `element` itself if it is in
    /// no button.
    /// </summary>
    public Area Target
    {
        get
        {
            var area = Rect.OnScreen;
            return Area.Between(area.Min / Scale, area.Max / Scale);
        }
    }

    private static float Scale => UIManager.Instance.RootCanvas.Scale;

    private LayoutRect Rect => element.FindAbove<UIORVEKButton>()?.RectTransform ?? element.MakeRect();

    // The area that the hand points at, enlarged by the button's name if that is written below the button.
    private Area TargetWithName
    {
        get
        {
            var target = Target;
            var below = Math.Max(0, -(Rect.Owner.Find<Picture>()?.TouchPadding.Y ?? 0));
            return below < MinNameHeight ? target : Area.Between(target.Min - new Vector2(0, below), target.Max);
        }
    }

    public void Find()
    {
        var target = Target;
        if (Vector2.Distance(target.Min, _seenAt.Min) < 1 && Vector2.Distance(target.Max, _seenAt.Max) < 1)
            return;
        _seenAt = target;
        var taken = TakenRoom.Around(element);
        var named = TargetWithName;
        Side = Sides.MinBy(side => taken.CostOf(HandAt(named, side)) + (side == wish ? 0 : SideCost * (1 + Array.IndexOf(Sides, side))));
        Tip = TipAt(named, Side);
    }

    private static Vector2 TipAt(Area target, EAnchorPreset side)
    {
        var way = WayOf(side);
        var rim = Vector2.Max(target.Size / 2 - new Vector2(TipOverlap), Vector2.Zero);
        return target.Centre + new Vector2(Math.Sign(way.X), Math.Sign(way.Y)) * rim;
    }

    // Returns the area that the hand would cover on this side, in pixels of the screen.
    private static Area HandAt(Area target, EAnchorPreset side)
    {
        var way = WayOf(side);
        var size = new Vector2(
            Math.Abs(way.X) * HandLength + Math.Abs(way.Y) * HandWidth,
            Math.Abs(way.Y) * HandLength + Math.Abs(way.X) * HandWidth
        );
        return Area.Around((TipAt(target, side) + way * HandLength / 2) * Scale, size * Scale);
    }

    // Returns the direction from the fingertip to the wrist.
    private static Vector2 WayOf(EAnchorPreset side) =>
        side switch
        {
            EAnchorPreset.RightMiddle => new Vector2(1, 0),
            EAnchorPreset.CenterBottom => new Vector2(0, -1),
            EAnchorPreset.LeftMiddle => new Vector2(-1, 0),
            EAnchorPreset.RightBottom => new Vector2(0.7f, -0.7f),
            EAnchorPreset.LeftBottom => new Vector2(-0.7f, -0.7f),
            EAnchorPreset.RightTop => new Vector2(0.7f, 0.7f),
            EAnchorPreset.LeftTop => new Vector2(-0.7f, 0.7f),
            _ => new Vector2(0, 1),
        };
}
