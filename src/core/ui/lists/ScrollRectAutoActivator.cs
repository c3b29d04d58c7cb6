using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>Beside a `ScrollView`: content that fits cannot be pulled, and content of a new size begins at its top.</summary>
public sealed class ScrollRectAutoActivator : Component
{
    private (Vector2 View, Vector2 Content) _sizes;

    // Where the template has put the content.
    private Vector2? _rest;

    protected override void OnLateFrame()
    {
        if (Find<ScrollView>() is not { Content.Rect: { } content } scroll || scroll.Velocity != Vector2.Zero)
            return;
        var view = Owner.MakeRect();
        var sizes = (View: new Vector2(view.Width, view.Height), Content: new Vector2(content.Width, content.Height));
        if (sizes == _sizes)
            return;
        _sizes = sizes;
        // A view that is switched off would not pull back content that has shrunk while it was scrolled.
        _rest ??= content.Offset;
        content.Offset = _rest.Value;
        scroll.Place = new Vector2(0, 1);
        scroll.Enabled = (scroll.Horizontal && sizes.View.X < sizes.Content.X) || (scroll.Vertical && sizes.View.Y < sizes.Content.Y);
    }
}
