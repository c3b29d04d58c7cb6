namespace Verdanth;

/// <summary>
/// Makes the viewport of a `ScrollView` as large as its content, up to a largest size; only content beyond that can be scrolled. The size
/// is measured each time the view is shown.
/// </summary>
public sealed class ScrollRectViewPortMaxSizeFitter : Component
{
    /// <summary>The viewport's largest width and height, in canvas units; 0 sets no limit.</summary>
    public float MaxWidth,
        MaxHeight;

    protected override void OnActivated() => FrameLoop.AtEnd(UpdateSize);

    public void UpdateSize()
    {
        if (IsDead || Find<ScrollView>() is not { Content: { IsDead: false } content } scroll)
            return;
        var viewport = scroll.Viewport.OrNull() ?? Owner;
        var hint = viewport.Find<LayoutHint>() ?? viewport.Add<LayoutHint>();
        var size = content.MakeRect().PreferredSize;
        var isLarger = false;
        if (scroll.Vertical)
            hint.Height = Bound(size.Y, MaxHeight);
        if (scroll.Horizontal)
            hint.Width = Bound(size.X, MaxWidth);
        scroll.Enabled = isLarger;

        float Bound(float wanted, float most)
        {
            if (most <= 0 || wanted <= most)
                return wanted;
            isLarger = true;
            return most;
        }
    }
}
