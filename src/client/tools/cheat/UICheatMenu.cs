/*
 * Fills the cheat overlay with buttons when the component is created and binds each to its action.
 * Menu items go under the main root, and their clicks pass through `OnItemClicked` to
 * `CheatOperations.Run`. The one-click buttons and the local tests share the other root and run
 * their own delegates. Listeners are bound to the component's `Life`.
 */
namespace Verdanth;

/// <summary>The cheat overlay: entries that act on the client, and one-click buttons that give resources, soldiers and more.</summary>
public sealed class UICheatMenu : Component
{
    [Required]
    private Template _buttonTemplate;

    [Required]
    private SceneObject _mainCheatRoot;

    [Required]
    private SceneObject _subCheatRoot;

    [Required]
    private SceneObject _commandPopup;
    private List<UICheatMenuItemData> _items = [];
    /// <summary>
    /// This label and the buttons below may be absent, so each use tolerates null.
    /// </summary>
    private Label? _appInfoText;
    private UIORVEKButton? _btnCommands;
    private UIORVEKButton? _btnGraph;
    private UIORVEKButton? _btnMachines;
    private UIORVEKButton? _btnSchedules;
    private UIORVEKButton? _btnMoveCity;
    private UIORVEKButton? _btnClose;

    private static CheatManager Manager => CheatManager.Instance;

    protected override void OnCreated()
    {
        foreach (var item in _items)
            CreateCheatButton(item.ButtonName, _mainCheatRoot, () => OnItemClicked(item));
        // The click doesn't wait for the series of commands to end.
        foreach (var button in CheatResource.Instance.Buttons)
            CreateCheatButton(button.Label, _subCheatRoot, () => button.Run().Forget());
        foreach (var (label, test) in CheatOperations.LocalTests)
            CreateCheatButton(label, _subCheatRoot, test);
        _appInfoText.SetTextSafe(CheatManager.AppInfo);
        _btnCommands?.OnClick.Listen(Life, () => _commandPopup.Active = !_commandPopup.Active);
        _btnGraph?.OnClick.Listen(Life, () => Manager.OnActiveFPSGraph(!Manager.IsGraphOpen));
        _btnMachines?.OnClick.Listen(Life, () => StateMachineVisualizer.Instance.Toggle());
        _btnSchedules?.OnClick.Listen(Life, OpenSchedules);
        _btnMoveCity?.OnClick.Listen(Life, () => CheatManager.MoveCity(CameraManager.Instance.ViewPointOnField));
        _btnClose?.OnClick.Listen(Life, () => Manager.OnActiveCheatMenu(false));
    }

    // Closes the menu first, since it would cover the popup.
    private static void OpenSchedules()
    {
        Manager.OnActiveCheatMenu(false);
        UIManager.Instance.OpenPopupAsync("UIScheduleTestPopup");
    }

    private void CreateCheatButton(string cheatName, SceneObject parent, Action clicked)
    {
        var button = _buttonTemplate.Make<UIORVEKButton>(parent)!;
        button.Owner.Name = cheatName;
        button.Text = cheatName;
        button.OnClick.Listen(Life, clicked);
    }

    private void OnItemClicked(UICheatMenuItemData clicked)
    {
        // Leaves at most the clicked item's panel open. With panel A open, a click on A closes it,
        // and a click on B closes A and opens B. An item without a panel just closes the others.
        foreach (var item in _items)
            item.Content.SetActiveSafe(item == clicked && item.Content is { Active: false });
        // Runs on every click, even on one that closes the item's panel.
        CheatOperations.Run(clicked.Operation);
    }
}
