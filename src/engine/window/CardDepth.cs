using System.Numerics;
using Raylib_cs;

namespace Engine;

/// <summary>
/// Keeps a graphics card from painting what something solid covers afterwards, such as the land below a window's paper. The depth of a pixel
/// is the number of the last solid area that lies over it, and whatever was added to the list before that area stays below it.
/// </summary>
internal sealed class CardDepth
{
    // Each further area may cut a draw call in two, which a smaller one is not worth.
    private const float LeastPart = 0.03f;

    private const double Step = 1 / 1024d;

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
            if (size.X <= 0 || size.Y <= 0 || size.X * size.Y < list.Size.X * list.Size.Y * LeastPart)
                continue;
            _covered.Add(indices);
            // A pixel at its edge may be covered in part.
            var (left, bottom) = ((int)MathF.Ceiling(min.X), (int)MathF.Ceiling(min.Y));
            Rlgl.Scissor(left, bottom, (int)MathF.Floor(min.X + size.X) - left, (int)MathF.Floor(min.Y + size.Y) - bottom);
            OpenGl.ClearDepth(_covered.Count * Step);
            OpenGl.Clear(OpenGl.DepthBuffer);
        }
        Rlgl.DisableScissorTest();
        Rlgl.DisableDepthMask();
        Rlgl.EnableDepthTest();
        OpenGl.DepthTest(OpenGl.Greater);
        SetDepth();
    }

    /// <summary>How many of a call's indices, from that one on, lie below the same areas. They are drawn next, in the list's order.</summary>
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

    // All positions have the same depth, which is the middle of the range.
    private void SetDepth()
    {
        var depth = (_passed + 0.5) * Step;
        OpenGl.DepthRange(depth, depth);
    }
}
