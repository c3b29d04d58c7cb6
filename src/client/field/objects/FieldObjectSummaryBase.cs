using System.Numerics;

namespace Verdanth;

/// <summary>
/// A few facts about an object that may be too far away to be loaded. The server sends them inside other messages. A summary never changes;
/// a newer message brings a new one.
/// </summary>
public abstract class FieldObjectSummaryBase(FieldObjectSummaryData data, EFieldObjectType type) : IFieldObject, ICameraFocusable
{
    /// <summary>Never raised, since a summary does not change.</summary>
    public Signal<IFieldObject> OnRelationShipChanged { get; } = new();

    public int ServerId { get; } = data.serverId;
    public abstract string Name { get; }
    public string NameWithAllianceInitial => this is IHasAlliance owner ? AllianceUtil.GetFullName(owner.AllianceInitial, Name) : Name;

    public virtual int GetLevel() => 1;

    public virtual string? GetSubTypeString() => null;

    public long GetObjectId() => data.objectId;

    public EFieldObjectType GetObjectType() => type;

    /// <summary>The object's current position if the object is loaded, otherwise the position in the server's message.</summary>
    public Vector2 GetWorldPosition() => Loaded?.GetWorldPosition() ?? data.position;

    /// <summary>Whether an attack ends the player's peace shield. False for monsters, and for buildings that no alliance holds.</summary>
    public bool IsWarFrenzyBuffRequired() =>
        Loaded?.IsWarFrenzyBuffRequired()
        ?? (this is IHasAlliance && this is not IOccupiedBuilding { AllianceId: 0 } && this.IsOpponentOrEnemy());

    private FieldObjectCommon? Loaded => FieldObjectContextManager.Instance.GetFieldObject(data.objectId);

    public IRelationShip.ERelationshipOnwerType GetOwnerType() => IRelationShip.ERelationshipOnwerType.FieldObjectSummaryBase;

    public ERelationship GetRelationship(bool withStay = true)
    {
        if (CheckMine())
            return ERelationship.Me;
        return this is IHasAlliance { AllianceId: not 0 and var alliance } && AllianceManager.IsMyAlliance(alliance)
            ? ERelationship.Ally
            : GetDefaultRelationship();
    }

    protected virtual bool CheckMine() => false;

    protected virtual ERelationship GetDefaultRelationship() => ERelationship.Opponent;

    /// <summary>
    /// Makes the summary for a message's data. Returns null for scouts and carriages, and for a monster whose rows are missing.
    /// </summary>
    public static FieldObjectSummaryBase? Convert(FieldObjectSummaryData? data) =>
        data switch
        {
            CitySummaryData city => new CitySummary(city),
            UserTroopSummaryData troop => new UserTroopSummary(troop),
            NPCSummaryData monster when NpcNodes.Find(monster.templateId) is not null => new NPCSummary(monster),
            RallyNPCSummaryData monster => new RallyNPCSummary(monster),
            GatherObjectSummaryData point => new GatherSummary(point),
            MonsterNestSummaryData nest => new MonsterNestSummary(nest),
            RallyObjectSummaryData rally => new RallyObjectSummary(rally),
            RaidBossSummaryData boss => new RaidBossSummary(boss),
            AllianceBuildingSummaryData building => new AllianceBuildingSummary(building),
            CrackSummaryData one => new OccupiedBuildingSummary(
                one,
                EFieldObjectType.Crack,
                one.templateId,
                one.allianceId,
                one.allianceInitial
            ),
            PassSummaryData one => new OccupiedBuildingSummary(
                one,
                EFieldObjectType.Pass,
                one.templateId,
                one.allianceId,
                one.allianceInitial
            ),
            LokiSanctuarySummaryData one => new OccupiedBuildingSummary(
                one,
                EFieldObjectType.LokiSanctuary,
                one.templateId,
                one.allianceId,
                one.allianceInitial
            ),
            _ => null,
        };
}
