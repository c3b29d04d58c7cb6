using DataCenter;
using static Verdanth.DifficultyPowerHelper;

namespace Verdanth;

/// <summary>How an attack on the player is likely to end.</summary>
public enum EWarningOutlook
{
    /// <summary>The peace shield keeps the attackers out.</summary>
    Shielded,
    Safe,
    Close,
    Lost,
}

/// <summary>Compares the strength of attackers with that of the defenders.</summary>
public static class WarningOutlook
{
    /// <summary>
    /// Returns how the attack is likely to end. Always null for help from allies. Unless a peace shield keeps the attackers out, also null
    /// for scouts and monsters, for attacks on an alliance's building or rally, and while the attackers are unknown. `guests` are the allies'
    /// troops in the player's city, which defend it, too.
    /// </summary>
    public static EWarningOutlook? Of(EarlyWarningData warning, IReadOnlyList<StationTroopData> guests)
    {
        if (warning.Category == EEarlyWarningCategory.Support)
            return null;
        var target = warning.TargetOwnerData;
        if (target.FieldObjectType == EFieldObjectType.City && BuffManager.Instance.HasPeaceShield)
            return EWarningOutlook.Shielded;
        // Monsters set the city on fire even if it is well defended, so there is no outlook.
        if (warning.ActionOwnerData.FieldObjectType == EFieldObjectType.NPC)
            return null;
        if (warning.Category == EEarlyWarningCategory.Scout || warning.ActionOwnerData.DetailData is not { SoldierDatas: var soldiers })
            return null;
        var attackers = AliveOf(soldiers);
        if (PowerOf(attackers) <= 0 || DefendersOf(target) is not { } defenders)
            return null;
        var helpers =
            target.FieldObjectType == EFieldObjectType.City ? guests.Select(static guest => AliveOf(guest.soldierData)).ToList() : [];
        List<(DataCenter.Soldier.DataNode? Kind, long Amount)> all = [.. defenders, .. helpers.SelectMany(static helper => helper)];
        var threat = PowerAgainst(attackers, all, UnitMix.HasWalls(target.FieldObjectType));
        var (main, sub) = LeadersOf(target);
        // The attackers fight the guests one after another, and then the player's own soldiers.
        var strength = CombinePowers([.. helpers.Select(PowerOf), GetEdge(defenders, main, sub) * PowerOf(defenders)]);
        return GetDifficulty(strength, threat) switch
        {
            EExpectedDifficulty.Victory => EWarningOutlook.Safe,
            EExpectedDifficulty.Scuffle => EWarningOutlook.Close,
            _ => EWarningOutlook.Lost,
        };
    }

    private static List<(DataCenter.Soldier.DataNode? Kind, long Amount)>? DefendersOf(EarlyWarningReport.TargetOwner target) =>
        target.FieldObjectType switch
        {
            EFieldObjectType.City =>
            [
                .. MySoldierContextManager
                    .Instance.GetTargetStateCitySoldierData(ESoldierState.Alive)
                    .Select(static kind => ((DataCenter.Soldier.DataNode?)kind.Row, kind.Amount)),
            ],
            EFieldObjectType.UserTroop or EFieldObjectType.GatherObject => AliveOf(TroopAt(target)?.Soldiers),
            _ => null,
        };

    private static (CommanderData? Main, CommanderData? Sub) LeadersOf(EarlyWarningReport.TargetOwner target)
    {
        var commanders = CommanderManager.Instance;
        return target.FieldObjectType == EFieldObjectType.City
            ? (commanders.GetDefender(ECommanderRoleType.Main), commanders.GetDefender(ECommanderRoleType.Sub))
            : (TroopAt(target)?.GetPrimaryCommanderData(), TroopAt(target)?.GetSecondaryCommanderData());
    }

    private static FieldObjectTroop? TroopAt(EarlyWarningReport.TargetOwner target) =>
        FieldObjectContextManager.Instance.GetTroop(
            target.FieldObjectType == EFieldObjectType.GatherObject ? TroopManager.Instance.FindMyTroopStayAt(target.Id) : target.Id
        );
}
