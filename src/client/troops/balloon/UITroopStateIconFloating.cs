namespace Verdanth;

/// <summary>
/// The icon of a troop that waits for orders or is beaten, beside the troop's name and only while the troop is not selected. That of a
/// beaten monster is above the monster.
/// </summary>
public sealed class UITroopStateIconFloating : UITroopFloatingBase
{
    [Required]
    private Picture _imgStateIcon;

    // An invisible copy of the troop's name, which makes room for the real one beside the icon; null for monsters, whose icon has no name
    // beside it.
    private Label? _name;

    protected override SceneObject? Followed => _name is null ? base.Followed : Floatable?.GetTargetTransform();

    protected override bool CheckActive()
    {
        if (FloatingId == EFloatingId.TroopStateIconForNPC)
            return true;
        return Data is { IsStay: false, CurrentTroopState: TroopState.Holding or TroopState.Defeating }
            && !IsInAdventure
            && !ForcedTutorialBattleManager.IsBattleAhead
            && BattleManager.IsNearEnough
            && RelationshipHelper.IsMarkedNow(Data)
            && !IsSelected
            && !IsGrabbed;
    }

    protected override void BindActive(Lifetime until)
    {
        ListenToSelection(until, UpdateActive);
        Data?.OnTroopStateChanged.Listen(until, _ => UpdateActive());
        Data?.OnStayAtChanged.Listen(until, _ => UpdateActive());
    }

    protected override void BindProperty(Lifetime until)
    {
        Data?.OnTroopStateChanged.Listen(until, _ => UpdateProperty());
        Data?.OnStateIconChanged.Listen(until, UpdateProperty);
        if (_name is not null)
            ListenToOwner(until, UpdateProperty);
    }

    protected override void UpdateProperty()
    {
        _imgStateIcon.Sprite = Data?.GetStateIcon();
        // A rally's name is on its flag, so the icon needs no room for it.
        var hasName = Floatable?.GetObjectType() != EFieldObjectType.RallyTroop;
        _name?.Text = hasName ? Markup.Literal(Floatable?.GetUserName(bWithAllianceInitial: true) ?? "") : "";
    }
}
