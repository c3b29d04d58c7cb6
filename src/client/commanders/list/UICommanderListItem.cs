/*
 * Draws one commander's row and redraws it when the game data changes. The list's RowJoint passes
 * in the view data, SetData stores it, and UpdateProperty does all the drawing from the stored
 * row. Changes to commanders, roles or the inventory call the same method, so it must give a right
 * result when run again at any time. The selection mark is separate and changes only through
 * OnSelected and OnDeselected.
 */
using R3;

namespace Verdanth;

/// <summary>One commander in the list: owned, ready to be summoned, or not yet, with the statues collected and needed.</summary>
public sealed class UICommanderListItem : UIWidget, OrvekScrollListWidget
{
    /// <summary>
    /// The list uses these to order its rows and to tell the separator apart. Drawing does not read
    /// them: UpdateProperty works the state out from the commander.
    /// </summary>
    public new enum EState
    {
        None,
        Summoned,

        /// <summary>The player has enough statues to summon this commander.</summary>
        Recruit,
        Separator,
        Unsummoned,
    }

    [Required]
    private Picture _imgBack,
        _imgPortrait,
        _imgFrame;
    private UIORVEKButton? _button;
    private Label? _txtmName,
        _txtmLevel,
        _txtmPower,
        _txtmPieces;
    private SceneObject? _owned,
        _pieces,
        _commanderSummon,
        _commanderGrowth,
        _commanderWall,
        _awakenEffect,
        _selected;
    private UICommanderGrade? _commanderGrade;
    private UICommanderListItemViewData? _row;

    public Action<OrvekScrollListWidget>? OnClickedEvent { get; set; }
    public CommanderData? CommanderData => _row?.Data;

    public void SetData(UICommanderListItemViewData row)
    {
        _row = row;
        UpdateProperty();
    }

    public void OnSelected() => _selected.SetActiveSafe(true);

    public void OnDeselected() => _selected.SetActiveSafe(false);

    /// <summary>
    /// The delegate is read at each tap, so it may be assigned or replaced after this binding is
    /// made.
    /// </summary>
    protected override void CheckBindings() => _button?.OnClick.Listen(Life, () => OnClickedEvent?.Invoke(this));

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        CommanderManager.Instance.OnCommandersUpdated.Listen(_disposables, UpdateProperty);
        CommanderManager.Instance.OnCommanderRoleChangedObservable.Listen(_disposables, UpdateProperty);
        // The statues are inventory items, so a change there can alter the count or make a
        // commander ready to summon.
        InventoryManager.Instance.OnItemChangedObservable.Subscribe(_disposables, _ => UpdateProperty());
    }

    private void UpdateProperty()
    {
        // Events can arrive before the first SetData, and a separator row has no commander; in
        // both cases the widget stays as it is.
        if (_row is not { Data: { } commander, OwnerList: var list })
            return;
        var looks = CommanderResource.Instance;
        var canSummon = commander.CanSummon();
        // Neither owned nor ready to summon. Such a row is grey and shows its statues, for example
        // "30/50" with 30 collected of 50 needed.
        var isDistant = !commander.IsSummoned && !canSummon;
        _imgBack.Sprite = looks.FindBackground(commander.RarityType);
        _imgPortrait.Sprite = looks.FindPortrait(commander.FacePortraitPath);
        _imgFrame.Sprite = looks.FindFrame(commander.IsAwakening, commander.RarityType);
        _imgBack.Grey = _imgPortrait.Grey = isDistant;
        _awakenEffect.SetActiveSafe(commander.IsAwakening);
        _txtmName.SetTextSafe(commander.Name);
        _txtmName.SetColorSafe(looks.FindRarityColor(commander.RarityType));

        _owned.SetActiveSafe(commander.IsSummoned);
        _txtmLevel.SetTextSafe(StringUtil.FormatUI("LevelString", commander.Level));
        _txtmPower.SetTextSafe(commander.GetTotalGodPower().ToThousandSeperated());
        _commanderGrade?.Set(commander.Grade);
        // Both marks need the owning list's consent: a list in the Organize context never shows
        // growth, and the wall mark also requires a role other than None.
        _commanderWall.SetActiveSafe(list.UseWallStay && commander.RoleType != ECommanderRoleType.None);
        _commanderGrowth.SetActiveSafe(list.UseGrowthable && commander.IsSummoned && commander.IsGrowthable());

        _commanderSummon.SetActiveSafe(canSummon);
        _pieces.SetActiveSafe(isDistant);
        if (commander.GetSummonStatueItem() is { } statues)
            _txtmPieces.SetTextSafe($"{StuffUtil.GetAmount(EStuffType.Item, statues.Id)}/{statues.Amount}");
    }
}
