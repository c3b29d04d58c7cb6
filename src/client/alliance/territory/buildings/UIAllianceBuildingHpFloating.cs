using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>The bar over a fort or a flag that is not whole: it burns, is being repaired, or is still a site.</summary>
public sealed class UIAllianceBuildingHpFloating : UIFloatingTypeBase<AllianceBuilding>
{
    [Required]
    private Slider _sliderHpProgress = null!;

    [Required]
    private Picture _imgHp = null!;

    /// <summary>By the building's state; that of stopped repairs holds for the rest.</summary>
    private Map<EAllianceBuildingState, Sprite> _fills = [];

    private FieldObjectAllianceBuilding? Building => Floatable?.AllianceBuildingObjectData;

    protected override bool CheckActive() =>
        LODViewResource.IsFieldView(CameraManager.Instance.CurrentLod) && Building is { IsInBattle: false } one && one.Hp < one.MaxHp;

    protected override void BindProperty(Lifetime until)
    {
        Building?.OnUpdateHp.Listen(until, Refresh);
        Building?.OnUpdate.Listen(until, Refresh);
        Building?.OnUpdateDetail.Listen(until, Refresh);
        Building?.OnBattleChanged.Listen(until, Refresh);
    }

    protected override void UpdateProperty()
    {
        if (Building is not { } building)
            return;
        _sliderHpProgress.Value = AllianceExtentions.GetHpRatio(building.Hp, building.MaxHp);
        _imgHp.Sprite = _fills.Get(building.BuildingState) ?? _fills.Get(EAllianceBuildingState.RepairStop);
    }

    private void Refresh(FieldObjectCommon building)
    {
        UpdateProperty();
        UpdateActive();
    }
}
