using Engine;

namespace Verdanth;

/// <summary>Covers what lies behind a window; a touch closes the window if `CanClickedClose` says so.</summary>
public sealed class UIModalEvent : Component, ITakesPress
{
    private UIBase? _targetUI;
    public bool CanClickedClose;

    protected override void OnCreated()
    {
        if (Owner.Parent is { } parent)
            _targetUI = parent.Find<UIBase>();
    }

    public void OnDown(Finger finger)
    {
        if (CanClickedClose)
            _targetUI.OrNull()?.Close();
    }

    public void OnUp(Finger finger) { }
}
