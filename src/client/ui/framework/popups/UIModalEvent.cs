namespace Verdanth;

/// <summary>
/// Darkens what lies behind a window. A touch closes the window if `CanClickedClose` is set. When several windows are open, the older
/// covers become lighter, so that the world is no darker than behind one window. A cover right over a hidden window appears without fading
/// in, so that the world does not light up for a moment.
/// </summary>
public sealed class UIModalEvent : Component, ITakesPress
{
    private sealed class Pile : RuntimePart
    {
        /// <summary>The covers behind all open windows, the oldest first.</summary>
        public readonly List<UIModalEvent> Covers = [];
    }

    private UIBase? _targetUI;
    private Picture? _shade;
    private AlphaGroup? _fade;
    private float _fullDarkness;
    public bool CanClickedClose;

    private static List<UIModalEvent> Covers => Runtime.Part<Pile>().Covers;

    // How much of the world's light the cover takes now, from 0 to 1.
    private float Darkness =>
        _shade?.Rect.Canvas is { IsActive: true, IsComing: false } ? _fullDarkness * (Fades && _fade is not null ? _fade.Alpha : 1) : 0;

    // Whether the cover fades in and out together with its window: only while the window below it darkens the world, or there is none.
    private bool Fades
    {
        get
        {
            var covers = Covers;
            for (var i = covers.IndexOf(this) - 1; i >= 0; i--)
                if (covers[i]._targetUI is not { IsClosingOrClosed: true })
                    return covers[i]._shade?.Rect.Canvas is not { IsActive: false };
            return true;
        }
    }

    protected override void OnCreated()
    {
        if (Owner.Parent is { } parent)
            _targetUI = parent.Find<UIBase>();
        if (Find<Picture>() is { Solid: true, Color.A: < 1 } shade)
            (_shade, _fullDarkness) = (shade, shade.Color.A);
        _fade = Find<AlphaGroup>();
    }

    protected override void OnActivated() => Covers.Add(this);

    protected override void OnDeactivated() => Covers.Remove(this);

    protected override void OnLateFrame()
    {
        if (_shade is null)
            return;
        var covers = Covers;
        var place = covers.IndexOf(this);
        _fade?.Enabled = Fades;
        var above = 0f;
        for (var i = place + 1; i < covers.Count; i++)
            above = Math.Max(above, covers[i].Darkness);
        _shade.Color = _shade.Color with { A = Math.Max(0, (_fullDarkness - above) / (1 - above)) };
    }

    public void OnDown(Finger finger)
    {
        // The second click of a double click does not close the window: it was meant for what the window has just covered.
        if (CanClickedClose && !finger.FollowsClick)
            _targetUI.OrNull()?.Close();
    }

    public void OnUp(Finger finger) { }
}
