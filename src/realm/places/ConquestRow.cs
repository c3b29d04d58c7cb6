using DataCenter;

namespace Realm;

/// <summary>What the tables of cracks, passes and sanctuaries have in common, since each kind has a table of its own.</summary>
/// <param name="SubType">The name by which `FieldObjectOccupiedBuilding` sets when such a place opens.</param>
/// <param name="Level">Null for a sanctuary.</param>
/// <param name="FirstRewards">What the first holders win.</param>
/// <param name="IsOneEach">Whether each player may have only one troop there.</param>
internal sealed record ConquestRow(
    string Id,
    string SubType,
    int? Level,
    IReadOnlyList<IStuff> FirstRewards,
    int MaxTroopSize,
    bool IsOneEach
)
{
    /// <summary>Returns the row of a place on the map; null for an object that is none of the three.</summary>
    public static ConquestRow? Of(DataTables tables, FieldObjectData place) =>
        place switch
        {
            CrackObjectData crack => Find(tables, EFieldObjectType.Crack, crack.templateId),
            PassObjectData pass => Find(tables, EFieldObjectType.Pass, pass.templateId),
            LokiSanctuaryObjectData sanctuary => Find(tables, EFieldObjectType.LokiSanctuary, sanctuary.templateId),
            _ => null,
        };

    public static ConquestRow? Find(DataTables tables, EFieldObjectType kind, int templateId) =>
        kind switch
        {
            EFieldObjectType.Crack when tables.FieldObjectCrack.GetDataNodeByIndex(templateId) is { StationNode: var station } row => new(
                row.Id,
                row.CrackType.ToString(),
                row.Level,
                row.FirstOccupationRewardList,
                station.MaxTroopSize,
                station.IsOneTroopPerUser
            ),
            EFieldObjectType.Pass when tables.FieldObjectPass.GetDataNodeByIndex(templateId) is { StationNode: var station } row => new(
                row.Id,
                row.PassType.ToString(),
                row.Level,
                row.FirstOccupationRewardList,
                station.MaxTroopSize,
                station.IsOneTroopPerUser
            ),
            EFieldObjectType.LokiSanctuary
                when tables.FieldObjectLokiSanctuary.GetDataNodeByIndex(templateId) is { StationNode: var station } row => new(
                row.Id,
                row.LokiSanctuaryType.ToString(),
                null,
                row.FirstOccupationRewardList,
                station.MaxTroopSize,
                station.IsOneTroopPerUser
            ),
            _ => null,
        };
}
