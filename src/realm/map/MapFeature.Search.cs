using System.Numerics;
using SearchRow = DataCenter.FieldObjectSearch.DataNode;

namespace Realm;

/// <summary>
/// The players' search for monsters and gather points near their city. When there is none, or players' troops are on their way to all of
/// them, one is placed.
/// </summary>
internal sealed partial class MapFeature
{
    private const int MostFinds = 10;

    // Map units from the player's city that the search reaches.
    private const float SearchReach = 400;

    // Map units from a city within which a gather point counts as beside it.
    private const float BesideCity = 50;

    private void Search(Player player, CS_SEARCH_FIELD message)
    {
        var row = Array.Find(Realm.Tables.FieldObjectSearch.DataList, one => one.TemplateId == message.searchTemplateId);
        if (row is null)
        {
            player.Send(new SC_SEARCH_FIELD { result = EResultCS.FailedFieldSearchSpawnNoPoint });
            return;
        }
        var home = player.Part<Character>().Position;
        var city = CityOf(player);
        var fog = Realm.Feature<FogFeature>();
        var finds = Objects
            .Where(one => Suits(one, row) && Vector2.Distance(one.position, home) < SearchReach && fog.IsUncovered(player, one.position))
            .OrderBy(one => Marches.IsWanted(one.objectId))
            .ThenBy(one => IsBesideStrongRival(one, city))
            .ThenBy(IsHalfEmpty)
            .ThenBy(one => Vector2.Distance(one.position, home))
            .Take(MostFinds)
            .ToList();
        var best = finds.FirstOrDefault(one => !Marches.IsWanted(one.objectId));
        if (best is null && Make(row, home) is { } made)
        {
            fog.UncoverAround(player, made.position, Room);
            Sight.Follow(made);
            finds.Insert(0, made);
        }
        if (best is GatherObjectData point && IsHalfEmpty(point))
            Marches.Refill(point);
        player.Send(new SC_SEARCH_FIELD { data = finds });
    }

    private bool Suits(FieldObjectData one, SearchRow row) =>
        one switch
        {
            NPCData monster => monster.npcType.ToString() == row.DetailType
                && monster.npcLevel == row.Level
                && monster.battleData.targetObjectId == 0,
            GatherObjectData { troopObjectId: 0 } point => point.gatherType.ToString() == row.DetailType
                && Realm.Tables.FieldObjectGatherLevel.GetDataNodeByIndex(point.gatherObjectLevelTemplateId)?.Level == row.Level,
            _ => false,
        };

    // Whether more than half of a gather point's resources are gone. Fuller points are listed first. If the search still leads to such a
    // point, it is filled up again.
    private bool IsHalfEmpty(FieldObjectData find) => find is GatherObjectData point && point.amount < Marches.DepositOf(point) / 2;

    // Whether a gather point lies beside a city that may soon attack the player's troop there: one outside the player's alliance, with at
    // least the player's temple level. Such points are listed last. Below `WarTemple`, players are not attacked.
    private bool IsBesideStrongRival(FieldObjectData find, CityData home) =>
        find is GatherObjectData
        && home.templeLevel >= Marches.WarTemple
        && Objects
            .OfType<CityData>()
            .Any(city =>
                city != home
                && (city.allianceId == 0 || city.allianceId != home.allianceId)
                && city.templeLevel >= home.templeLevel
                && Vector2.Distance(city.position, find.position) < BesideCity
            );

    private FieldObjectData? Make(SearchRow row, Vector2 home)
    {
        var monster = Realm.Tables.NpcLevel.DataList.FirstOrDefault(one =>
            one.Level == row.Level && one.RefNodeBy_GroupId()?.NpcType.ToString() == row.DetailType
        );
        if (monster is not null)
            return Monster(monster.TemplateId, home);
        var point = Realm.Tables.FieldObjectGatherLevel.DataList.FirstOrDefault(one =>
            one.Level == row.Level && one.GatherObjectType.ToString() == row.DetailType
        );
        return point is null ? null : GatherPoint(point.TemplateId, home);
    }
}
