/*
 * Picks the side of the target on which an opening tooltip fits, then computes its pivot and
 * screen position. When a tooltip opens, Choose runs at the end of that frame, while the canvas is
 * still hidden, and stores its result in `_anchorEdge` and `_followsTarget`. OnLateFrame then
 * calls Place with the stored edge, so the tooltip moves with its target but the side is not
 * chosen again. If no side fits or there is no target, the tooltip goes to a ninth of the safe
 * area and stays there.
 */
using System.Numerics;
using DataCenter;

namespace Verdanth;

/// <summary>
/// Places the tooltip beside its target, on the side that the table UIToolTip prefers, or else on one where there is room.
/// </summary>
public abstract partial class UITooltip
{
    /// <summary>
    /// The order matters. Invalid must stay first, because Array.Find returns the zero value when
    /// no side fits. The Screen values must stay last and run row by row from the top left, because
    /// their distance from ScreenLeftTop is used to calculate row and column.
    /// </summary>
    public enum EAnchorEdge
    {
        Invalid,
        Top,
        Bottom,
        Left,
        Right,
        LeftTop,
        RightTop,
        LeftBottom,
        RightBottom,
        ScreenLeftTop,
        ScreenTop,
        ScreenRightTop,
        ScreenLeft,
        ScreenCenter,
        ScreenRight,
        ScreenLeftBottom,
        ScreenBottom,
        ScreenRightBottom,
    }

    // For each side that a tooltip can prefer, all sides in the order in which they are tried.
    private static readonly Dictionary<EDirection, EAnchorEdge[]> Candidates = new()
    {
        [EDirection.Left] =
        [
            EAnchorEdge.Left,
            EAnchorEdge.Right,
            EAnchorEdge.Top,
            EAnchorEdge.Bottom,
            EAnchorEdge.LeftTop,
            EAnchorEdge.LeftBottom,
            EAnchorEdge.RightTop,
            EAnchorEdge.RightBottom,
        ],
        [EDirection.Right] =
        [
            EAnchorEdge.Right,
            EAnchorEdge.Left,
            EAnchorEdge.Top,
            EAnchorEdge.Bottom,
            EAnchorEdge.RightTop,
            EAnchorEdge.RightBottom,
            EAnchorEdge.LeftTop,
            EAnchorEdge.LeftBottom,
        ],
        [EDirection.Top] =
        [
            EAnchorEdge.Top,
            EAnchorEdge.Bottom,
            EAnchorEdge.Left,
            EAnchorEdge.Right,
            EAnchorEdge.LeftTop,
            EAnchorEdge.RightTop,
            EAnchorEdge.LeftBottom,
            EAnchorEdge.RightBottom,
        ],
        [EDirection.Bottom] =
        [
            EAnchorEdge.Bottom,
            EAnchorEdge.Top,
            EAnchorEdge.Left,
            EAnchorEdge.Right,
            EAnchorEdge.LeftBottom,
            EAnchorEdge.RightBottom,
            EAnchorEdge.LeftTop,
            EAnchorEdge.RightTop,
        ],
        [EDirection.LeftTop] =
        [
            EAnchorEdge.LeftTop,
            EAnchorEdge.RightTop,
            EAnchorEdge.LeftBottom,
            EAnchorEdge.RightBottom,
            EAnchorEdge.Top,
            EAnchorEdge.Bottom,
            EAnchorEdge.Left,
            EAnchorEdge.Right,
        ],
        [EDirection.RightTop] =
        [
            EAnchorEdge.RightTop,
            EAnchorEdge.LeftTop,
            EAnchorEdge.RightBottom,
            EAnchorEdge.LeftBottom,
            EAnchorEdge.Top,
            EAnchorEdge.Bottom,
            EAnchorEdge.Left,
            EAnchorEdge.Right,
        ],
        [EDirection.LeftBottom] =
        [
            EAnchorEdge.LeftBottom,
            EAnchorEdge.RightBottom,
            EAnchorEdge.LeftTop,
            EAnchorEdge.RightTop,
            EAnchorEdge.Top,
            EAnchorEdge.Bottom,
            EAnchorEdge.Left,
            EAnchorEdge.Right,
        ],
        [EDirection.RightBottom] =
        [
            EAnchorEdge.RightBottom,
            EAnchorEdge.LeftBottom,
            EAnchorEdge.RightTop,
            EAnchorEdge.LeftTop,
            EAnchorEdge.Top,
            EAnchorEdge.Bottom,
            EAnchorEdge.Left,
            EAnchorEdge.Right,
        ],
    };

    // An arrow for each side of the target on which the tooltip can be. The one for a tooltip above its target points down.
    private Map<EAnchorEdge, SceneObject> _edgeDatas = [];

    // The gap between the tooltip and its target, in which the arrow is drawn, in canvas units.
    private float _gap = 12;

    private EAnchorEdge _anchorEdge;
    /// <summary>
    /// False for a tooltip at a screen edge, which therefore stays where it is when the target
    /// moves.
    /// </summary>
    private bool _followsTarget;

    private static Area SafeArea
    {
        get
        {
            var part = Util.GetSafeAreaViewportRect();
            // The viewport rectangle is in fractions of the screen, so an X of 0.05 on a screen
            // 2000 pixels wide becomes 100.
            return new Area(part.X * Screen.Size.X, part.Y * Screen.Size.Y, part.Width * Screen.Size.X, part.Height * Screen.Size.Y);
        }
    }

    private void Choose()
    {
        // The texts were set just before, so without a layout pass the size read next could be out
        // of date.
        Owner.MakeRect().LayoutNow();
        var (size, screen) = (Owner.MakeRect().OnScreen.Size, SafeArea);
        _anchorEdge = _target is null
            ? EAnchorEdge.Invalid
            : Array.Find(
                Candidates[_node?.Location ?? EDirection.Top],
                edge =>
                {
                    // The tooltip's lower left corner if it were placed at this edge. Y grows
                    // upwards.
                    var corner = GetPoint(edge) - GetPivotPoint(edge) * size;
                    // The comparisons are strict, so a tooltip that just touches the border of the
                    // safe area does not fit.
                    return corner.X > screen.X && corner.Y > screen.Y && corner.X + size.X < screen.Right && corner.Y + size.Y < screen.Top;
                }
            );
        foreach (var (edge, arrow) in _edgeDatas)
            arrow.Active = edge == _anchorEdge;
        _followsTarget = _anchorEdge != EAnchorEdge.Invalid;
        // This replaces Invalid only after the arrows are set, so a tooltip away from its target
        // shows none of the side arrows.
        if (!_followsTarget)
            _anchorEdge = GetScreenEdge();
        Place(_anchorEdge);
    }

    private void Place(EAnchorEdge edge)
    {
        // Position says where the pivot goes, so both must come from the same edge.
        Owner.MakeRect().Pivot = GetPivotPoint(edge);
        Owner.Position = new Vector3(GetPoint(edge), 0);
    }

    // Returns which ninth of the screen the target is in. For a tooltip that fits on no side of its target.
    private EAnchorEdge GetScreenEdge()
    {
        var place = (_target?.MakeRect().OnScreen.Centre ?? Screen.Size / 2) / Screen.Size;
        // A target at 0.8 across and 0.2 up gives 3 * (2 - 0) + 2 = 8, which is ScreenRightBottom.
        // Without a target, both fractions are 0.5 and the result is ScreenCenter.
        return EAnchorEdge.ScreenLeftTop + 3 * (2 - Third(place.Y)) + Third(place.X);

        static int Third(float part)
        {
            if (part > 0.66f)
                return 2;
            return part > 0.33f ? 1 : 0;
        }
    }

    private Vector2 GetPoint(EAnchorEdge edge)
    {
        // Screen edges return before `_target` is read, since it may be null for them.
        if (edge >= EAnchorEdge.ScreenLeftTop)
        {
            var screen = SafeArea;
            return screen.Min + screen.Size * GetPivotPoint(edge);
        }
        var target = _target!.MakeRect().OnScreen;
        // OnScreen is in pixels, so the gap is scaled to match: 12 units at a scale of 1.5 are 18
        // pixels.
        var gap = _gap * (Owner.MakeRect().Canvas?.Scale ?? 1);
        return edge switch
        {
            EAnchorEdge.Left => new Vector2(target.X - gap, target.Centre.Y),
            EAnchorEdge.Right => new Vector2(target.Right + gap, target.Centre.Y),
            EAnchorEdge.Bottom or EAnchorEdge.LeftBottom or EAnchorEdge.RightBottom => new Vector2(target.Centre.X, target.Y - gap),
            _ => new Vector2(target.Centre.X, target.Top + gap),
        };
    }

    private Vector2 GetPivotPoint(EAnchorEdge edge)
    {
        // ScreenRight has distance 5: column 5 % 3 = 2 gives x = 1, and row 5 / 3 = 1, an integer
        // division, gives y = 0.5. GetPoint uses the same fractions within the safe area, so the
        // tooltip lies flush with its border.
        if (edge >= EAnchorEdge.ScreenLeftTop)
            return new Vector2((edge - EAnchorEdge.ScreenLeftTop) % 3 / 2f, 1 - (edge - EAnchorEdge.ScreenLeftTop) / 3 / 2f);
        // At a corner, the tooltip is shifted so that its arrow is at the target's middle.
        var arrow = _edgeDatas.Get(edge) is { } one ? MathF.Abs(one.MakeRect().Offset.X) / Owner.MakeRect().Width : 0;
        // An arrow offset of 30 in a tooltip 300 wide gives 0.1, so LeftTop has its pivot at x =
        // 0.9 and nine tenths of the tooltip lie left of the target's middle.
        return edge switch
        {
            EAnchorEdge.Top => new Vector2(0.5f, 0),
            EAnchorEdge.Bottom => new Vector2(0.5f, 1),
            EAnchorEdge.Left => new Vector2(1, 0.5f),
            EAnchorEdge.Right => new Vector2(0, 0.5f),
            EAnchorEdge.LeftTop => new Vector2(1 - arrow, 0),
            EAnchorEdge.RightTop => new Vector2(arrow, 0),
            EAnchorEdge.LeftBottom => new Vector2(1 - arrow, 1),
            EAnchorEdge.RightBottom => new Vector2(arrow, 1),
            _ => Vector2.Zero,
        };
    }
}
