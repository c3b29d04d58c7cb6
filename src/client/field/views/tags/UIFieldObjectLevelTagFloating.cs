namespace Verdanth;

/// <summary>
/// The tag of a building, a gather point, a camp or a monster on the map. Some objects, such as forts and bosses, have an icon in place of
/// the level. When the camera is far away, forts keep their icon and name, other objects with an icon have no tag, and all others show only
/// their level.
/// </summary>
public sealed class UIFieldObjectLevelTagFloating : NameTag
{
    [Required]
    private Picture _iconImg;

    // Whether the tag is hidden during a fight, so that it doesn't cover the portrait of the commander who defends the object.
    private bool _hidesInBattle;

    private FieldObjectCommon? Data => (Target as FieldObjectBase)?.FieldObjectData;

    private string? IconPath =>
        Data switch
        {
            FieldObjectNpcTroop { LevelNode: { IsUsefloatingUIIcon: true } row } => row.FloatingUIIconPath,
            FieldObjectRallyNpc npc => npc.Node?.FloatingUIIcon,
            FieldObjectRaidBoss => "icons/skull",
            FieldObjectLokiSanctuary => "icons/leader",
            FieldObjectAllianceBuilding or FieldObjectAllianceResource => "icons/flag",
            FieldObjectMemorial => "icons/statue",
            _ => null,
        };

    protected override bool CheckActive()
    {
        // A monster whose data names no icon has no tag.
        if (Data is FieldObjectNpcTroop { LevelNode.FloatingUIIconPath: null or "" })
            return false;
        var level = CameraManager.Instance.CurrentLod;
        var isNear = LODViewResource.IsFieldView(level);
        var isFort = Data is FieldObjectAllianceBuilding;
        ShowName(isNear || isFort);
        if (isNear)
            return !IsInClouds && (!_hidesInBattle || Data is { IsInBattle: false });
        return LODViewResource.IsFieldMinimalizeView(level) && (isFort || IconPath is null);
    }

    protected override void BindProperty(Lifetime until)
    {
        base.BindProperty(until);
        Data?.OnBattleStarted.Listen(until, _ => UpdateActive());
        Data?.OnBattleEnded.Listen(until, _ => UpdateActive());
        (Data as FieldObjectMemorial)?.OnUpdate.Listen(until, _ => UpdateProperty());
    }

    protected override void UpdateProperty()
    {
        base.UpdateProperty();
        _iconImg.Sprite = FieldSprites.Get(IconPath);
        _iconImg.Owner.Active = _iconImg.Sprite is not null;
        ShowLevel(_iconImg.Sprite is null);
    }
}
