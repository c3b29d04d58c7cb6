using Engine;

namespace Verdanth;

/// <summary>Lets its object grow with its content up to a greatest size, where texts wrap. Each showing measures anew.</summary>
public sealed class LayoutElementMaxSizeFitter : Component
{
    public bool EnableMaxWidth,
        EnableMaxHeight;
    public float MaxWidth,
        MaxHeight;

    /// <summary>Also when the content changes while it is shown.</summary>
    private bool _checkUpdate;

    protected override void OnActivated() => MeasureAnew();

    /// <summary>After a limit has changed.</summary>
    public void MeasureAnew()
    {
        var hint = Hint;
        if (EnableMaxWidth)
            hint.Width = -1;
        if (EnableMaxHeight)
            hint.Height = -1;
        FrameLoop.AtEnd(UpdateSize);
    }

    protected override void OnFrame()
    {
        if (_checkUpdate)
            UpdateSize();
    }

    public void UpdateSize()
    {
        if (IsDead)
            return;
        var (hint, rect) = (Hint, Owner.MakeRect());
        if (EnableMaxWidth && hint.Width < 0 && rect.PreferredSize.X >= MaxWidth)
            hint.Width = MaxWidth;
        if (EnableMaxHeight && hint.Height < 0 && rect.PreferredSize.Y >= MaxHeight)
            hint.Height = MaxHeight;
    }

    private LayoutHint Hint => Find<LayoutHint>() ?? Owner.Add<LayoutHint>();
}
