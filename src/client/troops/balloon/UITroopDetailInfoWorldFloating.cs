using Engine;

namespace Verdanth;

/// <summary>Far out, over a troop's marker: its portrait with what it does.</summary>
public sealed class UITroopDetailInfoWorldFloating : UITroopFloatingBase
{
    [Required]
    private UITroopIconSimple _troopIcon = null!;

    protected override bool CheckActive() => !BattleManager.IsNearEnough;

    protected override void BindProperty(Lifetime until) => until.OnEnd(_troopIcon.Unbind);

    protected override void UpdateProperty() => _troopIcon.SetData(Data, bShowStateIcon: true, bShowRageGuage: false, bShowHpGauge: false);
}
