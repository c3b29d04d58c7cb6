using System.Numerics;
using DataCenter;

namespace Realm;

/// <summary>
/// Places a dragon and a few ogres around the first player's city. They talk while they fight, and are replaced some time after they are
/// beaten.
/// </summary>
internal sealed partial class BossFeature : Feature
{
    private const int OgreCount = 3;

    // Map units from the first player's city to each boss.
    private const float Distance = 210;

    // Map units around a boss's planned position within which a free place is looked for.
    private const float PlacementRadius = 30;

    // Map units around the dragon that are free of other objects.
    private const float DragonClearance = 42;

    // The least distance from the dragon to a city, in map units.
    private const float DragonCityDistance = 62;

    private const float OgreRadius = 7;
    private const float DragonRadius = 10;

    // Rounds from one taunt of a boss to the next. Half way between two taunts it breathes fire or stomps.
    private const int TauntRounds = 6;

    private static readonly TimeSpan ReturnTime = TimeSpan.FromMinutes(10);

    private bool _arePlaced;

    private MapFeature Map => Realm.Feature<MapFeature>();

    public static DataCenter.CommanderBasicSet.DataNode? LeaderOf(DataCenter.FieldObjectRallyNpc.DataNode? row) =>
        row?.TroopNode.CommanderBasicSetNode.RefNodeBy_MainId();

    protected override void Begin()
    {
        Realm.Feature<BattleFeature>().RoundPlayed += Perform;
        Realm.Feature<BattleFeature>().Ended += BringBack;
        On<CS_NPCSPAWN_ITEM_USE>((player, message) => player.Send(Call(player, message)));
        _arePlaced = Map.IsRestored;
        // A world has one dragon, but older saved worlds may hold two.
        foreach (var boss in Map.KeptOf(EFieldObjectType.RaidBoss).Take(1).Concat(Map.KeptOf(EFieldObjectType.RallyNPC)))
            Resume(boss.Reach > 0 ? boss : boss with { Around = boss.Place, Reach = PlacementRadius });
    }

    public override void Create(Player player) => Return(player);

    public override void Return(Player player)
    {
        if (_arePlaced)
            return;
        _arePlaced = true;
        if (Realm.Tables.FieldObjectRaidBoss.DataList is [var dragon, ..])
            Place(Make(EFieldObjectType.RaidBoss, dragon.TemplateId, Around(0)));
        for (var n = 1; n <= OgreCount && Realm.Tables.FieldObjectRallyNpc.DataList is [var ogre, ..]; n++)
            Place(Make(EFieldObjectType.RallyNPC, ogre.TemplateId, Around(n)));

        Vector2 Around(int n) =>
            player.Part<Character>().Position
            + Distance * new Vector2(MathF.Cos(n * MathF.Tau / (OgreCount + 1)), MathF.Sin(n * MathF.Tau / (OgreCount + 1)));
    }

    /// <summary>Moves the bosses around a player's city along with it. `from` is where the city was.</summary>
    public void Follow(Vector2 from, Player player)
    {
        foreach (var boss in Map.Objects.Where(static one => one is RaidBossData or RallyNPCData).ToArray())
        {
            var last = Map.GuestOf(boss);
            if (Vector2.Distance(last.Around, from) > 2 * Distance || !Map.MayFollow(boss, from, player))
                continue;
            Map.Remove(boss.objectId);
            var around = last.Around + player.Part<Character>().Position - from;
            Place(last with { Around = around, Place = FindPlace(last.Kind, around, PlacementRadius) });
        }
    }

    // Returns the record of a new boss, which still has to be placed on the map.
    private Wild Make(EFieldObjectType kind, int templateId, Vector2 around, float reach = PlacementRadius) =>
        new()
        {
            Kind = kind,
            TemplateId = templateId,
            Place = FindPlace(kind, around, reach),
            Around = around,
            Reach = reach,
            Since = Realm.Now.UtcDateTime,
        };

    // Returns a free place as near to `around` as possible. The dragon's is away from cities, so that its attackers don't stand in one.
    private Vector2 FindPlace(EFieldObjectType kind, Vector2 around, float reach)
    {
        var isDragon = kind == EFieldObjectType.RaidBoss;
        var place = Map.FreePlace(reach, Realm.Random, around, widening: 0.2f, isDragon ? DragonClearance : MapFeature.Room);
        return isDragon ? Map.LeaveCities(place, DragonCityDistance, DragonClearance) : place;
    }

    private void Resume(Wild boss)
    {
        if (boss.Back > Realm.Now.UtcDateTime)
            BringBack(boss, boss.Back);
        else
            Place(boss);
    }

    private FieldObjectData? Place(Wild boss) => boss.Kind == EFieldObjectType.RaidBoss ? PlaceDragon(boss) : PlaceOgre(boss);

    private RaidBossData? PlaceDragon(Wild wild)
    {
        if (
            Realm.Tables.FieldObjectRaidBoss.GetDataNodeByIndex(wild.TemplateId) is not { } row
            || row.RefNodeBy_TroopPresetId() is not { } preset
        )
            return null;
        var dragon = new RaidBossData
        {
            type = wild.Kind,
            radius = DragonRadius,
            raidBossType = row.RaidBossType,
            raidBossTemplateid = row.TemplateId,
        };
        var soldiers = preset.SoldierList.Select(static one => (one.Id, (long)one.Count));
        Place(dragon, dragon.troop, wild, preset.RefNodeBy_MainCommanderBasicSet(), soldiers);
        Map.Host(dragon, wild);
        return dragon;
    }

    private RallyNPCData? PlaceOgre(Wild wild)
    {
        if (Realm.Tables.FieldObjectRallyNpc.GetDataNodeByIndex(wild.TemplateId) is not { } row)
            return null;
        var ogre = new RallyNPCData
        {
            type = wild.Kind,
            radius = OgreRadius,
            rallyNpcType = row.RallyNpcType,
            rallyNpcTemplateId = row.TemplateId,
            spawnTime = wild.Since,
        };
        Place(ogre, ogre.troop, wild, LeaderOf(row), row.TroopNode.SoldierList.Select(static one => (one.Id, (long)one.Count)));
        Map.Host(ogre, wild with { Seconds = row.AliveTimeSec }, PlaceNext);
        return ogre;
    }

    private void Place(
        FieldObjectData boss,
        TroopData troop,
        Wild wild,
        DataCenter.CommanderBasicSet.DataNode? leader,
        IEnumerable<(string, long)> soldiers
    )
    {
        Map.Put(boss, Realm.NextId().objectId, Map.Take(wild.Place));
        Map.ArmMonster(boss, troop, leader, soldiers);
        MapFeature.Weaken(boss, troop, wild.Amount);
        Map.Sight.Follow(boss);
    }

    // Places a new boss after the last one is gone, unless that was called by an item.
    private void PlaceNext(Wild last)
    {
        if (last.CallerId == 0)
            Place(Make(last.Kind, last.TemplateId, last.Around));
    }

    private void BringBack(BattleRecord record)
    {
        if (
            record is { Attacker.HasWon: true, Defender.Shown: RaidBossData or RallyNPCData }
            && Map.GuestOf(record.Defender.Shown) is { CallerId: 0 } last
        )
            BringBack(last, Realm.Now.UtcDateTime + ReturnTime);
    }

    private void BringBack(Wild beaten, DateTime back) => Map.BringBack(beaten, back, () => PlaceNext(beaten));

    private void Perform(Fight fight)
    {
        var boss = fight.Defender;
        if (boss.Shown is not (RaidBossData or RallyNPCData) || boss.Fights[0] != fight || boss.IsBeaten)
            return;
        var (who, temper) = boss.Shown is RaidBossData ? ("Dragon", "Breath") : ("Ogre", "Stomp");
        if (fight.Rounds == 1)
            Say(boss, "Greeting_" + who);
        else if (fight.Rounds % TauntRounds == 0)
            Say(boss, "Taunt_" + who);
        else if (fight.Rounds % TauntRounds == TauntRounds / 2 && Realm.Tables.BattleEffect.GetDataNode(temper) is { } effect)
            Map.Sight.Tell(
                boss.Id,
                new SC_BATTLE_EFFECT_OBJECT { battleEffectTId = effect.TemplateId, targetObjectId = fight.Attacker.Id }
            );
    }

    private void Say(Fighter boss, string id)
    {
        if (Realm.Tables.BattleText.GetDataNode(id) is { } words)
            Map.Sight.Tell(boss.Id, new SC_BATTLE_TEXT { battleTextTId = words.TemplateId, targetObjectId = boss.Id });
    }
}
