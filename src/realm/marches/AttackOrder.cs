using NetworkMessage;

namespace Realm;

/// <summary>What a player's order to attack has cost, and whom it was meant for. A troop holds it until its fight begins.</summary>
public sealed class AttackOrder
{
    public long ActionPoints;
    public EActionPointUseReason Reason = EActionPointUseReason.Battle;

    /// <summary>Another character's name, or the id of the monsters' row; empty for what is not attacked.</summary>
    public string FoeName = "";
}
