using System.Numerics;
using Engine;
using static Verdanth.UIManager;

namespace Verdanth;

/// <summary>
/// Where the guiding hand points at an element from: its fingertip lies on the element's rim, on the side where it covers least. Found anew
/// when the element moves.
/// </summary>
internal sealed class HandPlace(SceneObject element, EAnchorPreset wish)
{
    // Canvas units: how far the finger reaches over the rim, and the room that the hand takes while it taps.
    private const float Reach = 7,
        Length = 100,
        Breadth = 49;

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
            var rect = element.FindAbove<UIORVEKButton>()?.RectTransform ?? element.MakeRect();
            var (area, scale) = (rect.OnScreen, UIManager.Instance.RootCanvas.Scale);
            return Area.Between(area.Min / scale, area.Max / scale);
        }
    }

    public void Find()
    {
        var target = Target;
        if (Vector2.Distance(target.Min, _seenAt.Min) < 1 && Vector2.Distance(target.Max, _seenAt.Max) < 1)
            return;
        _seenAt = target;
        var taken = TakenRoom.Around(element);
        Side = Sides.MinBy(side => taken.CostOf(HandAt(target, side)) + (side == wish ? 0 : Bias * (1 + Array.IndexOf(Sides, side))));
        Tip = TipAt(target, Side);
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
        var scale = UIManager.Instance.RootCanvas.Scale;
        return Area.Around((TipAt(target, side) + way * Length / 2) * scale, size * scale);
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
