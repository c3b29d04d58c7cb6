namespace Verdanth;

/// <summary>
/// The main screen's buttons for warnings, one for each category. A button appears when its category is first shown, and then stays in its
/// place, so that it does not move away from a finger. Each opens the list of warnings.
/// </summary>
public sealed class UIEarlyWarningRoot : UIBase
{
    private Map<EEarlyWarningCategory, UIORVEKButton> _buttons = [];

    // Whether the buttons cannot be pressed, and only show what is coming.
    private bool _disableBtnAction;

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        foreach (var button in _buttons.Values)
        {
            button.Owner.Active = false;
            button.State = _disableBtnAction ? EUIButtonState.Disable : EUIButtonState.Normal;
            button.OnClick.Listen(_disposables, static () => UIManager.Instance.OpenPopupAsync("UIEarlyWarningPopup"));
        }
        var warnings = EarlyWarningManager.Instance;
        warnings.CategoryRotation.OnCurrentCategoryChanged.Listen(_disposables, UpdateProperty);
        warnings.OnEarlyWarningDataChanged.Listen(_disposables, UpdateProperty);
        UpdateProperty();
    }

    private void UpdateProperty()
    {
        var warnings = EarlyWarningManager.Instance;
        foreach (var (category, button) in _buttons)
        {
            if (!warnings.Categories.Contains(category))
                button.Owner.Active = false;
            else if (category == warnings.CategoryRotation.CurrentCategory)
                button.Owner.Active = true;
        }
    }
}
