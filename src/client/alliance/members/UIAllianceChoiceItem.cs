namespace Verdanth;

/// <summary>A button for one of several choices, such as a rank or a reason, with an optional icon.</summary>
public sealed class UIAllianceChoiceItem : UIWidget
{
    [Required]
    private UIORVEKButton _button;
    private Picture? _icon;
    private List<SceneObject> _chosenMarks = [];
    private Action? _choose;

    public void SetData(string text, Sprite? icon, bool isChosen, Action choose)
    {
        _choose = choose;
        _button.Text = text;
        _icon.SetSpriteSafe(icon);
        _icon.SetActiveSafe(icon is not null);
        _chosenMarks.SetActiveSafe(isChosen);
    }

    protected override void CheckBindings()
    {
        base.CheckBindings();
        _button.OnClick.Listen(Life, () => _choose?.Invoke());
    }
}
