using NetworkMessage;

namespace Realm;

/// <summary>What a player's order to attack has cost, and whom it was meant for. A troop holds it until its fight begins.</summary>
public sealed class AttackOrder
{
    public long ActionPoints;
    public EActionPointUseReason Reason = EActionPointUseReason.Battle;

    /// <summary>Empty unless the target is another character's.</summary>
    public string FoeName = "";
}
