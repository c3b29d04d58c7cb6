using System.Numerics;
using Engine;
using static Verdanth.UIManager;

namespace Verdanth;

/// <summary>
/// Where the guiding hand points at an element from: its fingertip lies on the rim of what takes the tap, a name below the picture included, on
/// the side where it covers least. Found anew when the element moves.
/// </summary>
internal sealed class HandPlace(SceneObject element, EAnchorPreset wish)
{
    // Canvas units: how far the finger reaches over the rim, and the room that the hand takes while it taps.
    private const float Reach = 5;
    private const float Length = 100;
    private const float Breadth = 49;

    // A button's area for fingers that reaches so far below it holds its name.
    private const float LeastName = 20;

    // In favour of the sides that come first, where the others are hardly better.
    private const float Bias = 150;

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

    private Area _seenAt;

    /// <summary>In canvas units.</summary>
    public Vector2 Tip { get; private set; }

    public EAnchorPreset Side { get; private set; }

    /// <summary>The button, if it is one, in canvas units.</summary>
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

    // The target with the name that hangs below it.
    private Area Named
    {
        get
        {
            var target = Target;
            var below = Math.Max(0, -(Rect.Owner.Find<Picture>()?.TouchPadding.Y ?? 0));
            return below < LeastName ? target : Area.Between(target.Min - new Vector2(0, below), target.Max);
        }
    }

    public void Find()
    {
        var target = Target;
        if (Vector2.Distance(target.Min, _seenAt.Min) < 1 && Vector2.Distance(target.Max, _seenAt.Max) < 1)
            return;
        _seenAt = target;
        var taken = TakenRoom.Around(element);
        var named = Named;
        Side = Sides.MinBy(side => taken.CostOf(HandAt(named, side)) + (side == wish ? 0 : Bias * (1 + Array.IndexOf(Sides, side))));
        Tip = TipAt(named, Side);
    }

    private static Vector2 TipAt(Area target, EAnchorPreset side)
    {
        var way = WayOf(side);
        var rim = Vector2.Max(target.Size / 2 - new Vector2(Reach), Vector2.Zero);
        return target.Centre + new Vector2(Math.Sign(way.X), Math.Sign(way.Y)) * rim;
    }

    // In pixels of the screen.
    private static Area HandAt(Area target, EAnchorPreset side)
    {
        var way = WayOf(side);
        var size = new Vector2(Math.Abs(way.X) * Length + Math.Abs(way.Y) * Breadth, Math.Abs(way.Y) * Length + Math.Abs(way.X) * Breadth);
        return Area.Around((TipAt(target, side) + way * Length / 2) * Scale, size * Scale);
    }

    // From the fingertip to the wrist.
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
