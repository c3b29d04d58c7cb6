using static Verdanth.EFloatingEventConditionType;

namespace Verdanth;

/// <summary>
/// Asks whether the conditions of floating interface hold for a target. A feature adds its lines to `Facts`; what nobody answers does not
/// hold.
/// </summary>
public static class UIFloatingExtensions
{
    /// <summary>True, false, or null where there is no sense in asking: then neither the condition nor its opposite holds.</summary>
    private static readonly Dictionary<EFloatingEventConditionType, Func<IFloatable?, bool?>> Facts = new()
    {
        [TroopUser] = Is<FieldObjectUserTroop>(),
        [TroopNpc] = Is<FieldObjectNpcTroop>(),
        [TroopStateMoving] = Troop(static troop => troop.CurrentTroopState == TroopState.Moving),
        [TroopStateReturningHome] = Troop(static troop => troop.CurrentTroopState == TroopState.ReturningHome),
        [TroopStateDefeating] = Troop(static troop => troop.CurrentTroopState == TroopState.Defeating),
        [TroopBattleStateInBattle] = Troop(static troop => troop.CurrentTroopState == TroopState.Attacking),
        [TroopSelected] = Troop(static troop => TroopManager.Instance.IsSelected(troop.ObjectId)),
        [TroopDeselected] = Troop(static troop => !TroopManager.Instance.IsSelected(troop.ObjectId)),
        [TroopGrabbed] = Troop(static troop => TroopManager.Instance.IsGrabbed(troop.ObjectId)),
        [TroopUngrabbed] = Troop(static troop => !TroopManager.Instance.IsGrabbed(troop.ObjectId)),
        [TroopInBattle] = Troop(static troop => troop.IsInBattle),
        [TroopStay] = Troop(static troop => troop.IsStay),
        [TroopIsMine] = Troop(static troop => troop.IsMine()),
        [IsInBattle] = static target => (target as FieldObjectBase)?.FieldObjectData?.IsInBattle,
        [IsCity] = Is<FieldObjectCity>(),
        [GatherObjectInTroop] = static target =>
            target is FieldObjectBase { FieldObjectData: FieldObjectGatherable place } ? place.GatheringTroopObjectId != 0 : null,
        [IsSocialStateWorld] = static _ => SocialServerManager.Instance.SocialState == SocialServerManager.ESocialState.World,
        [IsEnoughCurePoint] = static _ =>
            MyCharacterContextManager.Instance.GetResourceAmount(NetworkMessage.EPointType.CureSupportPoint) > 0,

        [IsHospital] = Building(static building => building.BuildingType == NetworkMessage.EBuildingType.Hospital),
        [BuildingTemporary] = Building(static building => building.IsTemporaryBuilding),
        [BuildingUnderConstruction] = Building(static building => building.IsUnderConstruction),
        [BuildingCanPromote] = Building(static building => BuildingBalloonManager.Instance.GetPromotion(building) is not null),
        [BuildingCanAcquire] = Building(static building => BuildingBalloonManager.Instance.GetControl(building.ObjectId)?.IsShown),
        [BuildingSelected] = Building(static building =>
            building.IsTemporaryBuilding || building.IsUnderConstruction ? null : building.IsSelected
        ),
        [BuildingUnselected] = Building(static building => building.IsTemporaryBuilding ? null : !building.IsSelected),
    };

    /// <summary>These have no opposite: whatever a row says, they ask for the same.</summary>
    private static readonly EFloatingEventConditionType[] AlwaysTrue = [IsCity, IsAllianceResourceActive, IsFullHp];

    public static bool IsPassesConditionsList(this UIFloatingEvent one, IFloatable? target)
    {
        if (one.FloatingConditionsList.Length == 0)
            return true;
        foreach (var list in one.FloatingConditionsList)
            if (Array.TrueForAll(list, condition => condition.IsPassesConditions(target)))
                return true;
        return false;
    }

    public static bool IsPassesConditions(this UIFloatingEventCondition condition, IFloatable? target)
    {
        if (condition.Type == LODRange)
            return CameraManager.Instance.CurrentLod is var level
                && (level >= condition.MinLevelOfDetail && level <= condition.MaxLevelOfDetail) == condition.IsTrue;
        return Facts.GetValueOrDefault(condition.Type)?.Invoke(target) is { } fact
            && fact == (condition.IsTrue || AlwaysTrue.Contains(condition.Type));
    }

    private static Func<IFloatable?, bool?> Is<T>()
        where T : FieldObjectCommon => static target => target is FieldObjectBase { FieldObjectData: T };

    private static Func<IFloatable?, bool?> Troop(Func<FieldObjectTroop, bool?> fact) =>
        target => target is FieldObjectBase { FieldObjectData: FieldObjectTroop troop } ? fact(troop) : null;

    private static Func<IFloatable?, bool?> Building(Func<Building, bool?> fact) =>
        target => target is Building building ? fact(building) : null;
}
