namespace Verdanth;

/// <summary>
/// The switch for simplified graphics. It is shown for a while after the graphics have been simplified; later the player finds it in the
/// settings.
/// </summary>
public sealed class UIHUDSimple : UIBase
{
    // How long the switch for simplified graphics is shown after they were simplified. The animation `_lingers` takes as long.
    private const double LingerSeconds = 6;

    [Required]
    private TweenPlayer _lingers;

    private SceneObject? _objCheckBox;
    private UIORVEKButton? _btnSimple;

    public void UpdateSimple() => _objCheckBox.SetActiveSafe(Options.Simplification);

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        Options.SubscribeSimplification(_ => UpdateSimple()).EndWith(_disposables);
        _btnSimple?.OnClick.Listen(_disposables, OnToggleSimplification);
    }

    protected override void OnActivated()
    {
        Linger();
        if (GameClock.RealTime > Options.SimplifiedAt + LingerSeconds)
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
