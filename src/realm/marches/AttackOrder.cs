namespace Realm;

/// <summary>What a player's order to attack has cost, and who is attacked. The troop keeps this until its fight begins.</summary>
public sealed class AttackOrder
{
    public long ActionPoints;
    public EActionPointUseReason Reason = EActionPointUseReason.Battle;

    /// <summary>
    /// The name of the attacked ruler, or the row id of the attacked monsters or stronghold; empty for other targets.
    /// </summary>
    public string FoeName = "";
}
