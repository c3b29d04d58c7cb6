using Engine;

namespace Verdanth;

/// <summary>Beside an enemy that is tapped on the field before the start.</summary>
public sealed class UIAdventureTroopLayerPopup : UIFieldObjectBasePopup
{
    [Required]
    private UIAdventureTroopInfo _troopInfo = null!;

    protected override void UpdateProperty()
    {
        base.UpdateProperty();
        ShowActions(default);
        if (TargetFieldObject is FieldObjectNpcTroop troop)
            _troopInfo.SetData(troop);
    }
}
