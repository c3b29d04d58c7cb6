using Engine;

namespace Verdanth;

/// <summary>A button for each category of warnings, from its first turn on. Each opens the list, and keeps its place under the finger.</summary>
public sealed class UIEarlyWarningRoot : UIBase
{
    private Map<EEarlyWarningCategory, UIORVEKButton> _buttons = [];

    /// <summary>The buttons only show who is coming.</summary>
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
