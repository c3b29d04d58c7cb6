namespace Verdanth;

/// <summary>A tooltip with all bonuses of the troop that is being formed.</summary>
public sealed class UIToolTipOrganizeTroopBuffList : UITooltip
{
    [Required]
    private UIBaseItemList _statItemList;

    public void SetData(IReadOnlyList<(string Name, string Value, string Icon)> buffs) =>
        _statItemList.AddOrUpdateItems<UIFormationBuff>(buffs.Count, (index, line) => line.SetData(buffs[index]));
}
