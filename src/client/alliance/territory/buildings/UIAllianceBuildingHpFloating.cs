using Engine;
using NetworkMessage;
using R3;

namespace Verdanth;

/// <summary>The durability of a fort or a flag, coloured by what is happening to it.</summary>
public sealed class UIAllianceBuildingHpFloating : UIFloatingTypeBase<AllianceBuilding>
{
    [Required]
    private Slider _sliderHpProgress = null!;

    [Required]
    private Picture _imgHp = null!;

    [Required]
    private Sprite _fullFill = null!;

    /// <summary>For a building that is not whole, by its state; that of stopped repairs holds for the rest.</summary>
    private Map<EAllianceBuildingState, Sprite> _fills = [];

    private FieldObjectAllianceBuilding? Building => Floatable?.AllianceBuildingObjectData;

    /// <summary>The preview of a building that is being placed has no durability yet.</summary>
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
