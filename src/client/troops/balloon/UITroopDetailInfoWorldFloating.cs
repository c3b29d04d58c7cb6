namespace Verdanth;

/// <summary>
/// The portrait and state of one of the player's own troops above its marker, for zoom levels at which troops are drawn as markers.
/// </summary>
public sealed class UITroopDetailInfoWorldFloating : UITroopFloatingBase
{
    [Required]
    private UITroopIconSimple _troopIcon;

    protected override bool CheckActive() => !BattleManager.IsNearEnough;

    protected override void BindProperty(Lifetime until) => until.OnEnd(_troopIcon.Unbind);

    protected override void UpdateProperty() => _troopIcon.SetData(Data, bShowStateIcon: true, bShowRageGuage: false, bShowHpGauge: false);
}
