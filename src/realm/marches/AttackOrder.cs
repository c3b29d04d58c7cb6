using NetworkMessage;

namespace Realm;

/// <summary>What a player's order to attack has cost, and who is attacked. The troop keeps this until its fight begins.</summary>
public sealed class AttackOrder
{
    public long ActionPoints;
    public EActionPointUseReason Reason = EActionPointUseReason.Battle;

    /// <summary>The attacked character's name, or the row id of the attacked monsters; empty when the order is no attack.</summary>
    public string FoeName = "";
}
