using R3;

namespace Verdanth;

/// <summary>
/// The icon that rises again and again above a resource field, with what the field yields. Fields of other alliances have it, too.
/// </summary>
public sealed class UIAllianceBuildingCollectResourceFloating : UIFloatingTypeBase<AllianceResourceObject>
{
    [Required]
    private Picture _imgIcon;

    private FieldObjectAllianceResource? Resource => Floatable?.FieldObjectData as FieldObjectAllianceResource;

    protected override bool CheckActive() => LODViewResource.IsFieldView(CameraManager.Instance.CurrentLod) && !NameTag.IsInClouds;

    protected override void BindActive(Lifetime until) =>
        VillageManager.Instance.Tiler?.IsClouded.Skip(1).Subscribe(until, _ => UpdateActive());

    protected override void UpdateProperty()
    {
        if (Resource?.DataNode?.TerritoryEarningDataNode is { } earning)
            _imgIcon.Sprite = StuffUtil.GetIcon(earning.StuffType, earning.StuffId);
    }
}
