/*
 * Maps each type of server record to the client class that shows it, and pools that class's
 * objects for reuse. `ByRecord` builds the table through `Of`, which ties a record type to a
 * constructor, and the inherited pool calls `CreateInstance` when it needs a new object.
 */
using System.Collections.Frozen;

namespace Verdanth;

/// <summary>
/// One kind of map object: the type of the server's data, the client's class for it, and the instances that can be used again.
/// </summary>
internal sealed class FieldObjectKind(Type record, Func<FieldObjectCommon> create) : ObjectPool<FieldObjectCommon>
{
    /// <summary>
    /// Each call makes new kinds with pools of their own, so objects are only reused if the caller
    /// keeps the table. Keys are exact types: a class derived from `CityData` would need its own
    /// entry.
    /// </summary>
    public static FrozenDictionary<Type, FieldObjectKind> ByRecord() =>
        new[]
        {
            Of<CityData, FieldObjectCity>(),
            Of<UserTroopData, FieldObjectUserTroop>(),
            Of<NPCData, FieldObjectNpcTroop>(),
            Of<GatherObjectData, FieldObjectGatherable>(),
            Of<ScoutObjectData, FieldObjectScoutTroop>(),
            Of<AssistCarriageObjectData, FieldObjectAssistCarriage>(),
            Of<RallyObjectData, FieldObjectRallyTroop>(),
            Of<RallyNPCData, FieldObjectRallyNpc>(),
            Of<RaidBossData, FieldObjectRaidBoss>(),
            Of<MonsterNestData, FieldObjectMonsterNest>(),
            Of<AllianceBuildingData, FieldObjectAllianceBuilding>(),
            Of<AllianceResourceObjectData, FieldObjectAllianceResource>(),
            Of<CrackObjectData, FieldObjectCrack>(),
            Of<PassObjectData, FieldObjectPass>(),
            Of<LokiSanctuaryObjectData, FieldObjectLokiSanctuary>(),
        }.ToFrozenDictionary(static kind => kind.Record);

    private Type Record => record;

    /// <summary>
    /// Ignores `arguments`, since `Of` only accepts classes with a parameterless constructor.
    /// </summary>
    public override FieldObjectCommon CreateInstance(params object?[] arguments) => create();

    private static FieldObjectKind Of<TRecord, TObject>()
        where TRecord : FieldObjectData
        where TObject : FieldObjectCommon, new() => new(typeof(TRecord), static () => new TObject());
}
