using Engine;

namespace Verdanth;

/// <summary>
/// The switch for simplified graphics. It shows for a while when the graphics have just been simplified, wherever the player is then; from
/// then on the settings have it.
/// </summary>
public sealed class UIHUDSimple : UIBase
{
    // As long as it lingers.
    private const double NewsSeconds = 6;

    [Required]
    private TweenPlayer _lingers = null!;

    private SceneObject? _objCheckBox;
    private UIORVEKButton? _btnSimple;

    public void UpdateSimple() => _objCheckBox.SetActiveSafe(Options.Simplification);

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        Options.SubscribeSimplification(_ => UpdateSimple()).EndWith(_disposables);
        _btnSimple.OnClickAddListenerSafe(OnToggleSimplification).EndWith(_disposables);
    }

    protected override void OnActivated()
    {
        Linger();
        if (GameClock.RealTime > Options.SimplifiedAt + NewsSeconds)
            _lingers.Finish();
    }

    private void Linger()
    {
        _lingers.Rewind();
        _lingers.Play().Forget();
    }

    private void OnToggleSimplification()
    {
        Options.Simplification = !Options.Simplification;
        Linger();
        UIToastManager.Instance.ShowToast(Options.Simplification ? "TroopSimplificationOn" : "TroopSimplificationOff");
    }
}
