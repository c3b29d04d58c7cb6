using Engine;

namespace Verdanth;

/// <summary>All bonuses that a troop would march with.</summary>
public sealed class UIToolTipOrganizeTroopBuffList : UITooltip
{
    [Required]
    private UIBaseItemList _statItemList = null!;

    public void SetData(IReadOnlyList<(string Name, string Value, string Icon)> buffs) =>
        _statItemList.AddOrUpdateItems<UIFormationBuff>(buffs.Count, (index, line) => line.SetData(buffs[index]));
}
