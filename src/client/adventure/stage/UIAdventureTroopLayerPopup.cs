using System.Numerics;

namespace Verdanth;

/// <summary>
/// Describes an enemy that the player has tapped on the field before the fight. It opens below the list of enemies, and so keeps the field
/// free.
/// </summary>
public sealed class UIAdventureTroopLayerPopup : UIFieldObjectBasePopup
{
    [Required]
    private UIAdventureTroopInfo _troopInfo;

    protected override void Follow()
    {
        if (UISceneManager.Instance.CurrentUIScene is not UIAdventureInStageScene stage)
            return;
        Owner.MakeRect().Pivot = new Vector2(0, 1);
        Owner.Position = new Vector3(stage.TroopInfoCorner, 0);
    }

    protected override void UpdateProperty()
    {
        base.UpdateProperty();
        ShowActions(default);
        if (TargetFieldObject is FieldObjectNpcTroop troop)
            _troopInfo.SetData(troop);
    }
}
