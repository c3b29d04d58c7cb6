/*
 * Draws one commander in the list for a mission and passes taps to the callback stored by SetData,
 * leaving the window to decide what they do.
 */
namespace Verdanth;

/// <summary>One commander who meets a mission's requirements: selected, not selected, or away on another mission.</summary>
public sealed class UIDispatchCommanderListItem : UIWidget
{
    [Required]
    private UIStuffIconCommanderPortrait _portrait;
    private UIORVEKButton? _btn;
    private Label? _nameText;
    private SceneObject? _dimmedGO,
        _selectGO;
    private Action? _clicked;

    public void SetData(CommanderData commander, bool isSelected, Action<CommanderData> clicked)
    {
        _clicked = () => clicked(commander);
        _portrait.ShowCommander(commander, showGrade: true);
        _nameText.SetTextSafe(commander.Name);
        // Changes only the look: a tap on a commander who is away still reaches the callback, and
        // the window answers with a toast.
        _dimmedGO.SetActiveSafe(!DispatchControl.Instance.IsDispatchableCommander(commander.TemplateId));
        _selectGO.SetActiveSafe(isSelected);
    }

    protected override void CheckBindings() => _btn?.OnClick.Listen(Life, () => _clicked?.Invoke());
}
