namespace Verdanth;

/// <summary>A player's troop in a row of a list: its commanders and its number of soldiers, and when unfolded also their kinds.</summary>
public sealed class UITroopCard : Component
{
    [Required]
    private UIStuffIconCommanderPortrait _mainCommander,
        _subCommander;

    [Required]
    private Label _commanderNameText,
        _troopsCountText;

    [Required]
    private UIBaseItemList _soldierItems;

    [Required]
    private SceneObject _foldMark;

    private List<SoldierData> _soldiers = [];

    /// <summary>By how much the row is higher while the soldiers are shown, in canvas units.</summary>
    public float UnfoldedHeight => _soldierItems.Owner.Active ? _soldierItems.Owner.MakeRect().Size.Y : 0;

    /// <summary>Shows a troop. The first of `commanders` is the main one. Only soldiers who can still fight are counted.</summary>
    public void SetData(IEnumerable<(int TemplateId, int Level)> commanders, IEnumerable<SoldierData> soldiers)
    {
        var leaders = commanders
            .Select(static one => new CommanderData(one.TemplateId, one.Level, isMine: false, grade: 1))
            .Where(static one => one.DataNode is not null)
            .Take(2)
            .ToList();
        Show(_mainCommander, leaders.ElementAtOrDefault(0));
        Show(_subCommander, leaders.ElementAtOrDefault(1));
        _commanderNameText.Text = string.Join(
            " / ",
            leaders.Select(static one => StringUtil.FormatUI("RallyTroopCommanderInfo", one.Level, one.Name))
        );
        _soldiers = [.. soldiers.Where(static group => group is { state: ESoldierState.Alive, amount: > 0 })];
        _troopsCountText.Text = StringUtil.FormatUI(
            "RallyTroopUnitValue",
            _soldiers.Sum(static group => group.amount).ToThousandSeperated()
        );
    }

    /// <summary>Shows or hides the soldiers. Must be called after `SetData`.</summary>
    public void Unfold(bool isOpen)
    {
        _soldierItems.Owner.Active = isOpen;
        _foldMark.LocalScale = new(1, isOpen ? -1 : 1, 1);
        if (!isOpen)
            return;
        _soldierItems.AddOrUpdateItems<UIStuffIconSoldier>(
            _soldiers.Count,
            (index, icon) => icon.SetDataBySoldier(_soldiers[index]).Apply()
        );
        _soldierItems.Owner.MakeRect().LayoutNow();
    }

    private static void Show(UIStuffIconCommanderPortrait portrait, CommanderData? commander)
    {
        portrait.Owner.Active = commander is not null;
        if (commander is not null)
            portrait.SetDataByCommander(commander, isShowGradeUI: false, isShowLevelUI: false).Apply();
    }
}
