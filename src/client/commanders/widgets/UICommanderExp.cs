namespace Verdanth;

/// <summary>A commander's progress to the next level, with a button that leads to the items that give experience.</summary>
public sealed class UICommanderExp : UIWidget
{
    private Label? _txtmExp;
    private Slider? _slider;
    private UIORVEKButton? _btnExpUp;
    private CommanderData? _commander;

    /// <summary>Raised when the player taps the button and the commander can still gain levels.</summary>
    public Signal<CommanderData> OnExpUpClicked { get; } = new();

    public void SetData(CommanderData commander)
    {
        _commander = commander;
        _txtmExp.SetTextSafe(commander.GetExpProgressString());
        _slider.SetValueSafe(commander.GetExpProgressRatio());
        _btnExpUp.SetStateSafe(commander.IsMaxLevelByGrade() ? EUIButtonState.Dimmed : EUIButtonState.Normal);
    }

    protected override void CheckBindings() => _btnExpUp?.OnClick.Listen(Life, OnClicked);

    private void OnClicked()
    {
        if (_commander is null)
            return;
        if (_commander.LevelUpRefusal is { } refusal)
            UIToastManager.Instance.ShowToast(refusal);
        else
            OnExpUpClicked.Raise(_commander);
    }
}
