using System.Numerics;
using Raylib_cs;

namespace Engine;

/// <summary>
/// Keeps a graphics card from painting what something opaque covers later, such as the land below a window's paper. A pixel's depth is the
/// number of the last opaque area that covers it. Whatever was added to the list before that area lies below it.
/// </summary>
internal sealed class CardDepth
{
    // Smallest opaque area that gets a depth, as a fraction of the screen. Each may cut a draw call in two, which a smaller one is not
    // worth.
    private const float MinPartOfScreen = 0.03f;

    // Difference in depth between one opaque area and the next.
    private const double DepthStep = 1 / 1024d;

    private readonly List<int> _covered = [];
    private int _passed;

    /// <summary>To be called before anything of the list is drawn.</summary>
    public void Begin(DrawList list)
    {
        _covered.Clear();
        _passed = 0;
        Rlgl.EnableDepthMask();
        OpenGl.ClearDepth(0);
        OpenGl.Clear(OpenGl.DepthBuffer);
        Rlgl.EnableScissorTest();
        foreach (var (area, indices) in list.Hidden)
        {
            var min = Vector2.Max(area.Min, Vector2.Zero);
            var size = Vector2.Min(area.Max, list.Size) - min;
            if (size.X <= 0 || size.Y <= 0 || size.X * size.Y < list.Size.X * list.Size.Y * MinPartOfScreen)
                continue;
            _covered.Add(indices);
            // Pixels at the area's edge may be covered only in part, so they are left out.
            var (left, bottom) = ((int)MathF.Ceiling(min.X), (int)MathF.Ceiling(min.Y));
            Rlgl.Scissor(left, bottom, (int)MathF.Floor(min.X + size.X) - left, (int)MathF.Floor(min.Y + size.Y) - bottom);
            OpenGl.ClearDepth(_covered.Count * DepthStep);
            OpenGl.Clear(OpenGl.DepthBuffer);
        }
        Rlgl.DisableScissorTest();
        Rlgl.DisableDepthMask();
        Rlgl.EnableDepthTest();
        OpenGl.DepthTest(OpenGl.Greater);
        SetDepth();
    }

    /// <summary>
    /// Sets the depth for a call's indices from `index` on, and returns how many of them lie at that depth: those up to the next opaque
    /// area. These must be drawn next, and in the list's order.
    /// </summary>
    public int Take(int index, int count)
    {
        var before = _passed;
        while (_passed < _covered.Count && _covered[_passed] <= index)
            _passed++;
        if (_passed != before)
            SetDepth();
        return _passed < _covered.Count ? Math.Min(count, _covered[_passed] - index) : count;
    }

    public static void End()
    {
        OpenGl.DepthRange(0, 1);
        OpenGl.ClearDepth(1);
        OpenGl.DepthTest(OpenGl.LessOrEqual);
        Rlgl.EnableDepthMask();
        Rlgl.DisableDepthTest();
    }

    // Sets the depth of everything that is drawn next. The vertices have none of their own.
    private void SetDepth()
    {
        var depth = (_passed + 0.5) * DepthStep;
        OpenGl.DepthRange(depth, depth);
    }
}
