/*
 * Answers a player's request by comparing the map's objects with what that player was told before.
 * `Describe` picks the kinds to mark and builds their records; `Tell` skips those that `Told`
 * already holds unchanged, then notes and sends the rest. `Told` is kept per player and emptied at
 * login, on a visit or when the request asks for it, so that the next reply is complete again.
 */
using System.Numerics;

namespace Realm;

/// <summary>
/// Sends the places that are marked on the plan of the world to a player who looks at it, and then only those that have changed.
/// </summary>
internal sealed class PlanFeature : Feature
{
    private sealed class Told
    {
        /// <summary>
        /// By object id, the position and alliance last sent; a change in anything else doesn't
        /// make an object count as changed.
        /// </summary>
        public readonly Dictionary<long, (Vector2 Position, long AllianceId)> Places = [];
    }

    protected override void Begin() => On<CS_FILTER_VIEW_REQUEST>(Tell);

    public override void Login(Player player) => player.Part<Told>().Places.Clear();

    public override void Visit(Player guest) => Login(guest);

    private void Tell(Player player, CS_FILTER_VIEW_REQUEST message)
    {
        var told = player.Part<Told>().Places;
        if (message.resetCache)
            told.Clear();
        var records = new List<FilterViewData>();
        foreach (var one in Realm.Feature<MapFeature>().Objects)
        {
            // A crack told with alliance 0 and since taken by alliance 7 differs from its entry,
            // so it is sent once more.
            if (Describe(player, one) is not var (record, allianceId) || told.GetValueOrDefault(one.objectId) == (one.position, allianceId))
                continue;
            told[one.objectId] = (one.position, allianceId);
            (record.serverId, record.objectId, record.type, record.position) = (one.serverId, one.objectId, one.type, one.position);
            records.Add(record);
        }
        // The reply goes out even with no records, and `filterType` is only echoed: it doesn't
        // narrow the selection.
        player.Send(new SC_FILTER_VIEW_REQUEST { filterType = message.filterType, viewObjects = records });
    }

    /// <summary>
    /// Returns null for the player's own city and for unlisted kinds. Cities and raid bosses get
    /// alliance 0, so only a move makes them change. `Tell` fills in the fields common to all
    /// records.
    /// </summary>
    private static (FilterViewData Record, long AllianceId)? Describe(Player player, FieldObjectData one) =>
        one switch
        {
            CityData city when city.characterId != player.CharacterId => (new FilterViewData(), 0),
            RaidBossData => (new FilterViewData(), 0),
            CrackObjectData crack => (
                new CrackFilterViewData { allianceId = crack.allianceId, templateId = crack.templateId },
                crack.allianceId
            ),
            PassObjectData pass => (new PassFilterViewData { allianceId = pass.allianceId, templateId = pass.templateId }, pass.allianceId),
            LokiSanctuaryObjectData holy => (
                new LokiSanctuaryFilterViewData { allianceId = holy.allianceId, templateId = holy.templateId },
                holy.allianceId
            ),
            AllianceBuildingData building => (
                new AllianceBuildingFilterViewData
                {
                    allianceId = building.allianceId,
                    allianceInitial = building.allianceInitial,
                    symbol = building.symbol,
                    templateId = building.templateId,
                },
                building.allianceId
            ),
            _ => null,
        };
}
