namespace Verdanth;

/// <summary>
/// Lets its object grow with its content up to a largest size, at which texts wrap. The size is measured each time the object is shown.
/// </summary>
public sealed class LayoutElementMaxSizeFitter : Component
{
    public bool EnableMaxWidth,
        EnableMaxHeight;
    public float MaxWidth,
        MaxHeight;

    // Whether the size is measured in every frame, for content that grows while it is shown. A limit that was reached stays until
    // `MeasureAnew`.
    private bool _checkUpdate;

    protected override void OnActivated() => MeasureAnew();

    /// <summary>Measures the size again. Must be called after a limit has changed.</summary>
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
