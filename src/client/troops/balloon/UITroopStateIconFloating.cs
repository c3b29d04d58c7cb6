using Engine;

namespace Verdanth;

/// <summary>Over a troop that waits for orders or is beaten, while nobody has picked it. A monster's is shown whenever it is open.</summary>
public sealed class UITroopStateIconFloating : UITroopFloatingBase
{
    [Required]
    private Picture _imgStateIcon = null!;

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
    }

    protected override void UpdateProperty() => _imgStateIcon.Sprite = Data?.GetStateIcon();
}
