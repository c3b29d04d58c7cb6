using DataCenter;

namespace Verdanth;

/// <summary>The list of all warnings.</summary>
public sealed class UIEarlyWarningPopup : UIPopupBase
{
    [Required]
    private UIScrollListView _earlyWarningItems;

    [Required]
    private SceneObject _emptyObject;

    [Required]
    private Label _emptyText;

    [Required]
    private UIORVEKButton _btnMuteAll;

    private readonly HashSet<EarlyWarningData> _unfolded = [];
    private List<EarlyWarningData> _shown = [];

    // The allies' troops in the player's city.
    private List<StationTroopData> _guests = [];

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        EarlyWarningManager.Instance.OnEarlyWarningDataChanged.Listen(_disposables, Refresh);
        RaidManager.Instance.OnChanged.Listen(_disposables, UpdateProperty);
        _btnMuteAll.OnClick.Listen(_disposables, OnMuteAllClicked);
        Refresh();
    }

    protected override void HandleRelease()
    {
        base.HandleRelease();
        _unfolded.Clear();
        (_shown, _guests) = ([], []);
    }

    // Shows the warnings at once, and again when the server has told who helps to defend the city. An ally's troop that arrives there ends a
    // warning, too.
    private void Refresh()
    {
        UpdateProperty();
        if (MyCharacterContextManager.Instance.MyCityData is { } city)
            _disposables.Run(async token =>
            {
                _guests = (await city.GetStation().WaitAsync(token))?.stayTroops ?? [];
                UpdateProperty();
            });
    }

    private void UpdateProperty()
    {
        _shown = EarlyWarningResource.Instance.TakeShown(EarlyWarningManager.Instance.FullList);
        _earlyWarningItems.Show<UIEarlyWarningListItem, EarlyWarningData>(
            _shown,
            (row, warning) => row.SetData(warning, _unfolded, _guests, () => Close()),
            keepPlace: true
        );
        _emptyObject.Active = _shown.Count == 0;
        // Scouts are often gone before the player opens the list, so the empty list names the last one's owner.
        _emptyText.Text = RaidManager.Instance.Scouter is { characterName: var sender }
            ? StringUtil.FormatUI("EarlyWarning_ScoutLeft", Markup.Literal(sender))
            : StringTable.GetUIString("EarlyWarning_None");
        _btnMuteAll.Owner.Active = _shown.Count > 0;
    }

    private void OnMuteAllClicked()
    {
        foreach (var warning in _shown.Where(static one => one.EffectEnabled))
            warning.SetEffectEnable(false);
    }
}
