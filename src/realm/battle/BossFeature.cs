using System.Numerics;
using DataCenter;
using NetworkMessage;

namespace Realm;

/// <summary>A dragon and a few ogres stand within reach of the first city. They talk while they fight, and come back when they are beaten.</summary>
internal sealed partial class BossFeature : Feature
{
    private const int Ogres = 3;
    private const float Distance = 210,
        Spread = 30,
        OgreRadius = 7,
        DragonRadius = 10;

    // A boss taunts every so many rounds, and shows its temper half way between.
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
        foreach (var dragon in Map.KeptOf(EFieldObjectType.RaidBoss))
            PlaceDragon(Map.Take(dragon.Place));
        foreach (var ogre in Map.KeptOf(EFieldObjectType.RallyNPC))
            PutBack(ogre);
    }

    public override void Create(Player player) => Return(player);

    public override void Return(Player player)
    {
        if (_arePlaced)
            return;
        _arePlaced = true;
        var city = player.Part<Character>().Position;
        PlaceDragon(Near(Around(0)));
        for (var n = 1; n <= Ogres; n++)
            PlaceOgre(Around(n));

        Vector2 Around(int n) =>
            city + Distance * new Vector2(MathF.Cos(n * MathF.Tau / (Ogres + 1)), MathF.Sin(n * MathF.Tau / (Ogres + 1)));
    }

    private Vector2 Near(Vector2 place) => Map.FreePlace(Spread, Realm.Random, place);

    private void PlaceDragon(Vector2 place)
    {
        if (Realm.Tables.FieldObjectRaidBoss.DataList is not [var row, ..] || row.RefNodeBy_TroopPresetId() is not { } preset)
            return;
        var boss = new RaidBossData
        {
            type = EFieldObjectType.RaidBoss,
            radius = DragonRadius,
            raidBossType = row.RaidBossType,
            raidBossTemplateid = row.TemplateId,
            troop = new TroopData(),
        };
        Place(
            boss,
            boss.troop,
            place,
            preset.RefNodeBy_MainCommanderBasicSet(),
            preset.SoldierList.Select(static one => (one.Id, (long)one.Count))
        );
    }

    private void PlaceOgre(Vector2 near)
    {
        if (Realm.Tables.FieldObjectRallyNpc.DataList is [var row, ..])
            PlaceOgre(row, Near(near));
    }

    private RallyNPCData PlaceOgre(DataCenter.FieldObjectRallyNpc.DataNode row, Vector2 place)
    {
        var ogre = new RallyNPCData
        {
            type = EFieldObjectType.RallyNPC,
            radius = OgreRadius,
            rallyNpcType = row.RallyNpcType,
            rallyNpcTemplateId = row.TemplateId,
            spawnTime = Realm.Now.UtcDateTime,
            troop = new TroopData(),
        };
        Place(ogre, ogre.troop, place, LeaderOf(row), row.TroopNode.SoldierList.Select(static one => (one.Id, (long)one.Count)));
        return ogre;
    }

    private void Place(
        FieldObjectData boss,
        TroopData troop,
        Vector2 place,
        DataCenter.CommanderBasicSet.DataNode? leader,
        IEnumerable<(string, long)> soldiers
    )
    {
        Map.Put(boss, Realm.NextId().objectId, place);
        Map.ArmMonster(boss, troop, leader, soldiers);
        Map.Sight.Follow(boss);
    }

    private void BringBack(BattleRecord record)
    {
        if (!record.Attacker.HasWon)
            return;
        var wasCalled = _callers.Remove(record.Defender.Shown.objectId);
        if (wasCalled)
            return;
        if (record.Defender.Shown is RaidBossData)
            Map.BringBack(record.Defender.Shown, ReturnTime, () => PlaceDragon(Near(record.Position)));
        else if (record.Defender.Shown is RallyNPCData)
            Map.BringBack(record.Defender.Shown, ReturnTime, () => PlaceOgre(record.Position));
    }

    private void Perform(Fight fight)
    {
        var boss = fight.Defender;
        if (boss.Shown is not (RaidBossData or RallyNPCData) || boss.Fights[0] != fight)
            return;
        var (who, temper) = boss.Shown is RaidBossData ? ("Dragon", "Breath") : ("Ogre", "Stomp");
        if (boss.IsBeaten)
            Say(boss, "Farewell_" + who);
        else if (fight.Rounds == 1)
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
