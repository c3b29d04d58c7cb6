using System.Numerics;

namespace Verdanth;

/// <summary>
/// Turns off the scrolling of a `ScrollView` on the same object while the content fits. When a size changes, the list goes back to its top.
/// </summary>
public sealed class ScrollRectAutoActivator : Component
{
    private (Vector2 View, Vector2 Content) _sizes;

    // The content's offset in the template.
    private Vector2? _offsetAtRest;

    protected override void OnLateFrame()
    {
        if (Find<ScrollView>() is not { Content.Rect: { } content } scroll || scroll.Velocity != Vector2.Zero)
            return;
        var view = Owner.MakeRect();
        var sizes = (View: new Vector2(view.Width, view.Height), Content: new Vector2(content.Width, content.Height));
        if (sizes == _sizes)
            return;
        _sizes = sizes;
        // Content that shrinks while it is scrolled must be moved back here, since a disabled view does not do it.
        _offsetAtRest ??= content.Offset;
        content.Offset = _offsetAtRest.Value;
        scroll.Place = new Vector2(0, 1);
        scroll.Enabled = (scroll.Horizontal && sizes.View.X < sizes.Content.X) || (scroll.Vertical && sizes.View.Y < sizes.Content.Y);
    }
}
