using R3;

namespace Verdanth;

/// <summary>
/// The owner's name below a player's troop, or above a rally's flag. It is hidden while the troop fights or is selected, since its portrait
/// has the name, too.
/// </summary>
public sealed class UITroopNameTagFloating : UITroopFloatingBase
{
    [Required]
    private Label _txtmName;

    // Whether the name is on the troop's flag. It is then shown in adventures, too.
    private bool _isOnFlag;

    protected override SceneObject? Followed => _isOnFlag ? base.Followed : Floatable?.GetTargetTransform();

    protected override bool CheckActive() =>
        Data is { IsStay: false, IsInBattle: false }
        && (_isOnFlag || !IsInAdventure)
        && BattleManager.IsNearEnough
        && !NameTag.IsInClouds
        && (IsInAdventure || RelationshipHelper.IsMarkedNow(Data))
        && !IsSelected
        && !IsGrabbed;

    protected override void BindActive(Lifetime until)
    {
        ListenToSelection(until, UpdateActive);
        VillageManager.Instance.Tiler?.IsClouded.Skip(1).Subscribe(until, _ => UpdateActive());
        Data?.OnBattleStarted.Listen(until, _ => UpdateActive());
        Data?.OnBattleEnded.Listen(until, _ => UpdateActive());
        Data?.OnStayAtChanged.Listen(until, _ => UpdateActive());
    }

    protected override void BindProperty(Lifetime until) => ListenToOwner(until, UpdateProperty);

    protected override void UpdateProperty()
    {
        _txtmName.Text = Markup.Literal(Floatable?.GetUserName(bWithAllianceInitial: true) ?? "");
        _txtmName.Color = NameColor;
    }
}
