using Engine;

namespace Verdanth;

/// <summary>
/// On a `ScrollView`: what the content is seen through grows with it up to a greatest size, and only beyond that it scrolls. Each showing
/// measures anew.
/// </summary>
public sealed class ScrollRectViewPortMaxSizeFitter : Component
{
    /// <summary>0 sets no bound.</summary>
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
