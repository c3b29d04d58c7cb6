using Engine;

namespace Verdanth;

/// <summary>The switch for simplified graphics. It shows for a while whenever it comes up; from then on the settings have it.</summary>
public sealed class UIHUDSimple : UIBase
{
    [Required]
    private TweenPlayer _lingers = null!;

    private SceneObject? _objCheckBox;
    private UIORVEKButton? _btnSimple;

    public void UpdateSimple() => _objCheckBox.SetActiveSafe(Options.Simplification);

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        UpdateSimple();
        _btnSimple.OnClickAddListenerSafe(OnToggleSimplification).EndWith(_disposables);
    }

    protected override void OnActivated()
    {
        UpdateSimple();
        Linger();
    }

    private void Linger()
    {
        _lingers.Rewind();
        _lingers.Play().Forget();
    }

    private void OnToggleSimplification()
    {
        Options.Simplification = !Options.Simplification;
        UpdateSimple();
        Linger();
        UIToastManager.Instance.ShowToast(Options.Simplification ? "TroopSimplificationOn" : "TroopSimplificationOff");
    }
}
