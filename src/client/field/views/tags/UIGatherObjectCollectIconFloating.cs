using R3;

namespace Verdanth;

/// <summary>
/// The sign over a gather point. It shows whether the troop that collects resources there belongs to the player, an ally or an opponent.
/// </summary>
public sealed class UIGatherObjectCollectIconFloating : UIFloatingTypeBase<FieldObjectGather>
{
    [Required]
    private Picture _imgCollectorStatus;

    protected override bool CheckActive() =>
        Floatable is { } view
        && LODViewResource.IsFieldView(CameraManager.Instance.CurrentLod)
        && !NameTag.IsInClouds
        && !view.IsInBattle()
        && !view.IsNone();

    protected override void BindActive(Lifetime until) =>
        VillageManager.Instance.Tiler?.IsClouded.Skip(1).Subscribe(until, _ => UpdateActive());

    protected override void BindProperty(Lifetime until)
    {
        if (Floatable?.FieldObjectData is not { } place)
            return;
        place.OnRelationShipChanged.Listen(until, _ => Refresh());
        place.OnBattleStarted.Listen(until, _ => Refresh());
        place.OnBattleEnded.Listen(until, _ => Refresh());
        AllianceManager.Instance.OnChangeEvent.Listen(until, Refresh);
        // Refreshes the sign whenever any map object appears or disappears, since the data of the troop may come later than that of the
        // gather point.
        FieldObjectContextManager.Instance.OnSpawnOrDespawn.Subscribe(until, _ => Refresh());
    }

    protected override void UpdateProperty() =>
        _imgCollectorStatus.Sprite = UIFloatingResource.Instance.GetCollectorRelationshipIcon(
            RelationshipHelper.GetRelationship(Floatable)
        );

    private void Refresh()
    {
        UpdateProperty();
        UpdateActive();
    }
}
