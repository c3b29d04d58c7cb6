using Engine;

namespace Verdanth;

/// <summary>Rises again and again over a field that an alliance holds: what it yields.</summary>
public sealed class UIAllianceBuildingCollectResourceFloating : UIFloatingTypeBase<PlaceView>
{
    [Required]
    private Picture _imgIcon = null!;

    private FieldObjectAllianceResource? Resource => Floatable?.FieldObjectData as FieldObjectAllianceResource;

    protected override bool CheckActive() =>
        Resource is { AllianceId: not 0 } && LODViewResource.IsFieldView(CameraManager.Instance.CurrentLod);

    protected override void BindActive(Lifetime until) => Resource?.OnAllianceChanged.Listen(until, _ => UpdateActive());

    protected override void UpdateProperty()
    {
        if (Resource?.DataNode?.TerritoryEarningDataNode is { } earning)
            _imgIcon.Sprite = StuffUtil.GetIcon(earning.StuffType, earning.StuffId);
    }
}
