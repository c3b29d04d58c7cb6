using R3;

namespace Verdanth;

/// <summary>The bar above a fort or a flag with its durability. Its colour shows whether the building burns or is being repaired.</summary>
public sealed class UIAllianceBuildingHpFloating : UIFloatingTypeBase<AllianceBuilding>
{
    [Required]
    private Slider _sliderHpProgress;

    [Required]
    private Picture _imgHp;

    [Required]
    private Sprite _fullFill;

    // The bar's fill for a damaged building, by the building's state. States without a fill of their own use the fill of `RepairStop`.
    private Map<EAllianceBuildingState, Sprite> _fills = [];

    private FieldObjectAllianceBuilding? Building => Floatable?.AllianceBuildingObjectData;

    /// <summary>
    /// False, which hides the bar, for a building that is still being placed, while clouds cover the city, and when the camera is far away
    /// or close to the ground.
    /// </summary>
    protected override bool CheckActive() =>
        Building is { IsTemporary: false } && LODViewResource.IsFieldView(CameraManager.Instance.CurrentLod) && !NameTag.IsInClouds;

    protected override void BindActive(Lifetime until) =>
        VillageManager.Instance.Tiler?.IsClouded.Skip(1).Subscribe(until, _ => UpdateActive());

    protected override void BindProperty(Lifetime until)
    {
        Building?.OnUpdateHp.Listen(until, Refresh);
        Building?.OnUpdate.Listen(until, Refresh);
        Building?.OnUpdateDetail.Listen(until, Refresh);
    }

    protected override void UpdateProperty()
    {
        if (Building is not { } building)
            return;
        var isWhole = building.Hp >= building.MaxHp;
        _sliderHpProgress.Value = AllianceExtentions.GetHpRatio(building.Hp, building.MaxHp);
        _imgHp.Sprite = isWhole ? _fullFill : _fills.Get(building.BuildingState) ?? _fills.Get(EAllianceBuildingState.RepairStop);
    }

    private void Refresh(FieldObjectCommon building) => UpdateProperty();
}
