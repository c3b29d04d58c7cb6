/*
 * Holds the alliance's id, details, members and member statistics, and answers questions about
 * them. The id can be known before the details: `UpdateThumbnail` stores it alone, and
 * `UpdateDetailData` later brings the rest. Until then the properties taken from the details
 * return empty defaults instead of failing. The member lists are kept separately from the details,
 * so callers have to update each of them.
 */
using DataCenter;

namespace Verdanth;

/// <summary>
/// What the server has told of the player's alliance. `AllianceManager` makes a new one when the player leaves, so read
/// `AllianceManager.Info` each time.
/// </summary>
public sealed class AllianceInfo
{
    /// <summary>
    /// The id used while `Data` is null. Once there are details, `Id` takes theirs and ignores this
    /// field.
    /// </summary>
    private long _notSyncAllianceId;

    /// <summary>Null until the alliance's details have come from the server, a moment after its id.</summary>
    public AllianceDetailData? Data { get; private set; }

    public List<AllianceMemberData> MemberList { get; set; } = [];
    public List<AllianceMemberStatValueData> MemberStatValueList { get; } = [];

    /// <summary>0 when the player is in no alliance.</summary>
    public long Id => Data?.baseData.allianceId ?? _notSyncAllianceId;
    /// <summary>
    /// Can be true while `IsValid` is still false, namely when only the id has come. Code that
    /// needs the name or the counts should ask `IsValid`.
    /// </summary>
    public bool IsJoined => Id != 0;
    public string Initial => Data?.baseData.allianceInitial ?? "";
    public string Name => Data?.baseData.allianceName ?? "";
    public string Notice => Data?.baseData.notice ?? "";
    public EAllianceJoinType JoinType => Data?.baseData.joinType ?? default;
    public ELanguageType LanguageType => Data?.baseData.language ?? default;
    public AllianceSymbol Symbol => Data?.baseData.symbol ?? new AllianceSymbol();
    public long GodPower => Data?.baseData.godPower ?? 0;
    public short MemberCount => Data?.baseData.memberCount ?? 0;

    [Listed]
    public short MaxMemberCount => Data?.baseData.maxMemberCount ?? 0;

    public bool IsValid() => Data is not null;

    /// <summary>
    /// False while the details are missing, since a null leader id equals no number.
    /// </summary>
    public bool CheckLeader(long characterId) => Data?.baseData.leaderId == characterId;

    public List<AllianceMemberData> GetMemberList(EAllianceMemberRank rank) => MemberList.FindAll(member => member.rank == rank);

    public AllianceMemberData? GetMember(long characterId) => MemberList.Find(member => member.characterId == characterId);

    [Listed]
    public bool HasMember(long characterId) => GetMember(characterId) is not null;

    /// <summary>
    /// Does not look for an existing entry, so adding the same character twice gives two entries.
    /// `GetMember` then finds the first, and `RemoveMember` removes both.
    /// </summary>
    public void AddMember(AllianceMemberData data) => MemberList.Add(data);

    /// <summary>
    /// Leaves the character's statistics, which `RemoveMemberStat` removes, and `MemberCount`,
    /// which comes from the details and not from this list.
    /// </summary>
    public void RemoveMember(long characterId) => MemberList.RemoveAll(member => member.characterId == characterId);

    public AllianceMemberStatValueData? GetMemberStat(long characterId) =>
        MemberStatValueList.Find(stat => stat.characterId == characterId);

    public void RemoveMemberStat(long characterId) => MemberStatValueList.RemoveAll(stat => stat.characterId == characterId);

    /// <summary>
    /// Changes the stored details in place, and does nothing while there are none.
    /// </summary>
    public void UpdateLanguage(ELanguageType language) => Data?.baseData.language = language;

    public void UpdateThumbnail(long id)
    {
        // The id is kept in two places, here and in the starter's context data, and both have to
        // change together. With details present, `Id` goes on returning their id whatever is
        // passed here.
        _notSyncAllianceId = id;
        GameStarter.ExtraContextData.AllianceId = id;
    }

    public void UpdateDetailData(AllianceDetailData data)
    {
        Data = data;
        UpdateThumbnail(data.baseData.allianceId);
    }

    /// <summary>Returns the main reason why the alliance cannot build this kind of building anywhere on the map; 0 for none.</summary>
    public EConstructUnavailableReason GetConstructUnavailableReason(int templateId, bool ignoreCostCheck)
    {
        var manager = AllianceManager.Instance;
        // A template id without a table row gives the same answer as having no alliance. The order
        // of the checks from here on matters, because only the first obstacle is returned.
        if (!IsJoined || DataContext.Tables.AllianceBuilding.GetDataNodeByIndex(templateId) is not { } row)
            return EConstructUnavailableReason.NotJoinedAlliance;
        var condition = row.ConditionNode;
        var typeLimit = AllianceStatUtil.GetBuildingLimitCount(row.BuildingType, row.RefNodeBy_BuildingType()?.BuildingTypeLimit ?? 0);
        // Reaching the limit is enough to refuse, since one more building would exceed it: with a
        // limit of 3, two buildings pass and three do not.
        if (manager.GetBuildings(templateId).Count() >= condition.BuildingLimit)
            return EConstructUnavailableReason.OverBuildingCount;
        // Stands before the limit for the building type, so a lack of funds hides that reason
        // unless `ignoreCostCheck` is set.
        if (
            !ignoreCostCheck
            && !AllianceUtil.IsEnoughConstructionAllianceBuildingCost(
                AllianceUtil.GetConstructionAllianceBuildingCost(row),
                row.BuildingType
            )
        )
            return EConstructUnavailableReason.NotEnoughConstructionCost;
        // Counts all buildings of the type, while the first limit counts only those of this
        // template.
        if (manager.GetBuildings(row.BuildingType).Count() >= typeLimit)
            return EConstructUnavailableReason.OverConstructionCount;
        // Every listed type has to reach its own count; one that falls short is enough to refuse,
        // and an empty list passes.
        if (condition.BuildingTypeCountList.Any(needed => manager.GetBuildings(needed.BuildingType).Count() < needed.Count))
            return EConstructUnavailableReason.NotEnoughPreBuildingCount;
        if (MemberCount < condition.AllianceMember)
            return EConstructUnavailableReason.NotEnoughMemberCount;
        if (GodPower < condition.AllianceGodPower)
            return EConstructUnavailableReason.NotEnoughGodPower;
        return AllianceUtil.IsInWrongWorld(row) ? EConstructUnavailableReason.FailedAllianceBuildingInvalidWorldType : 0;
    }
}
