/*
 * Writes one label from the troop's data. Events of the troop, and for the player's own a timer,
 * call `UpdateProperty`, which reads colour and text anew each time.
 */
using Engine;
using NetworkMessage;
using R3;

namespace Verdanth;

/// <summary>Below a player's troop: whose it is. Under the player's own stands how long they still march.</summary>
public sealed class TroopNameTag : UIFloatingTypeBase<Troop>
{
    // Farther out, names of others would cover the map.
    private const ELevelOfDetail FarthestForOthers = ELevelOfDetail.LOD5,
        FarthestForOwn = ELevelOfDetail.LOD9;

    [Required]
    private Label _text = null!;

    /// <summary>
    /// At LOD8 the player's own troop still has its tag, but another player's has none. Without a
    /// bound troop the nearer limit, LOD5, applies.
    /// </summary>
    protected override bool CheckActive() =>
        CameraManager.Instance.CurrentLod is var level
        && level >= ELevelOfDetail.LOD4
        && level <= (Floatable?.IsMine() == true ? FarthestForOwn : FarthestForOthers);

    protected override void BindProperty(Lifetime until)
    {
        if (Floatable?.TroopObjectData is not { } troop)
            return;
        troop.OnRelationShipChanged.Listen(until, _ => UpdateProperty());
        troop.OnChangeCharacterName.Listen(until, _ => UpdateProperty());
        // The time left shrinks without an event from the troop, so the countdown is rewritten
        // each second, until the binding ends.
        if (troop.IsMine())
            Observable.Interval(TimeSpan.FromSeconds(1)).Subscribe(until, _ => UpdateProperty());
    }

    protected override void UpdateProperty()
    {
        if (Floatable?.TroopObjectData is not { } troop)
            return;
        _text.Color = UIFloatingResource.Instance.GetTroopNameColor(troop.GetRelationship());
        _text.Text = troop.IsMine()
            ? FieldObjectTimeUtil.GetCountDownText(troop.GetEstimatedArrivalTime())
            : Markup.Literal(troop.GetUserName(withAllianceInitial: true));
    }
}
