using Engine;

namespace Verdanth;

/// <summary>The switch for simplified graphics.</summary>
public sealed class UIHUDSimple : UIBase
{
    private SceneObject? _objCheckBox;
    private UIORVEKButton? _btnSimple;

    public void UpdateSimple() => _objCheckBox.SetActiveSafe(Options.Simplification);

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        UpdateSimple();
        _btnSimple.OnClickAddListenerSafe(OnToggleSimplification).EndWith(_disposables);
    }

    protected override void OnActivated() => UpdateSimple();

    private void OnToggleSimplification()
    {
        Options.Simplification = !Options.Simplification;
        UpdateSimple();
        UIToastManager.Instance.ShowToast(Options.Simplification ? "TroopSimplificationOn" : "TroopSimplificationOff");
    }
}
