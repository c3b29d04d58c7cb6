using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>Somebody's troop in a row of a list: its commanders, how many soldiers it has, and, unfolded, which.</summary>
public sealed class UITroopCard : Component
{
    [Required]
    private UIStuffIconCommanderPortrait _mainCommander = null!,
        _subCommander = null!;

    [Required]
    private Label _commanderNameText = null!,
        _troopsCountText = null!;

    [Required]
    private UIBaseItemList _soldierItems = null!;

    [Required]
    private SceneObject _foldMark = null!;

    private List<SoldierData> _soldiers = [];

    /// <summary>What the row grows by while its soldiers are shown.</summary>
    public float UnfoldedHeight => _soldierItems.Owner.Active ? _soldierItems.Owner.MakeRect().Size.Y : 0;

    /// <summary>The main commander comes first. Only soldiers who can still fight count.</summary>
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

    /// <summary>Comes after `SetData`.</summary>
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
