using System.Numerics;
using NetworkMessage;
using AreaRow = DataCenter.Adventure.AdventureAreaNode;
using ChapterRow = DataCenter.Adventure.DataNode;

namespace Realm;

/// <summary>One attempt at an area: a little field that only its player sees, with nothing in anybody's way.</summary>
internal sealed partial class Stage
{
    private const float Radius = 4;
    private const float BattleRange = 6;
    private const float OwnSpeed = 6;
    private const float EnemySpeed = 3.5f;
    private static readonly TimeSpan Step = TimeSpan.FromSeconds(0.25);

    // So long the player may give orders before the enemies set out, and longer between two turns. His troops await them for a while: so both sides
    // meet far from who holds back, and there is room to charge at him. When nobody does any more they go to meet the last one.
    private static readonly TimeSpan FirstRest = TimeSpan.FromSeconds(3);
    private static readonly TimeSpan SecondRest = TimeSpan.FromSeconds(5);
    private static readonly TimeSpan OwnRest = TimeSpan.FromSeconds(4);

    private readonly RealmHost _realm;
    private readonly Player _player;
    private readonly ChapterRow _chapter;
    private readonly AreaRow _area;
    private readonly DataCenter.AdventureArea.DataNode _field;
    private readonly List<Unit> _units = [];
    private DateTimeOffset? _began;
    private DateTimeOffset _setOutAt,
        _ownSetOutAt;

    // The timer may come late: troops go as far as the time that has really passed, or the player would see them ahead of here.
    private DateTimeOffset _lastTick;
    private float _seconds;
    private RealmTimer? _next;
    private bool _hasLostTroop;

    // Told when the beaten have gone; null until the last enemy's last man has fallen.
    private SC_ADVENTUREAREA_CLEAR? _victory;

    public Stage(RealmHost realm, Player player, ChapterRow chapter, AreaRow area)
    {
        (_realm, _player, _chapter, _area) = (realm, player, chapter, area);
        _field = realm.Tables.AdventureArea.GetDataNode(area.AdventureAreaId)!;
        Index = realm.NextId().objectId;
        OwnSlots = [.. _field.AdventureTroopSlotList.Select(slot => Promise(slot.Index))];
        EnemySlots = [.. _field.AdventureEnemySlotList.Select(slot => Promise(slot.Index))];

        AdventureObjectSpawnParam Promise(int slot) => new() { slotIndex = slot, objectId = realm.NextId().objectId };
    }

    public long Index { get; }

    /// <summary>The ids that the troops of the slots will have.</summary>
    public List<AdventureObjectSpawnParam> OwnSlots { get; }
    public List<AdventureObjectSpawnParam> EnemySlots { get; }

    public bool IsLinedUp => _units.Count > 0;

    /// <summary>The player's soldiers by kind, as the client was last told; null before.</summary>
    public Dictionary<int, long>? Counted { get; set; }

    /// <summary>Those who still stand, in the order of their slots.</summary>
    public IEnumerable<FieldObjectData> Enemies => Side(own: false).Select(static unit => unit.Shown);

    /// <summary>Takes the player's checked troops, and makes the enemies.</summary>
    public void LineUp(List<AdventureAreaTroopData> troops)
    {
        _units.AddRange(troops.Select(MakeOwn));
        _units.AddRange(_field.AdventureEnemySlotList.Select(MakeEnemy));
    }

    /// <summary>The client has shown its signal: the clock runs, and the troops appear.</summary>
    public void Start()
    {
        if (!IsLinedUp || _began is not null)
            return;
        _began = _lastTick = _realm.Now;
        _setOutAt = _realm.Now + FirstRest;
        _ownSetOutAt = _setOutAt + OwnRest;
        _player.Send(new SC_ADVENTURE_INGAME_START { startTime = _realm.Now.UtcDateTime });
        _player.Send(new SC_CHANGE_CHARACTER_OBJECT_DATA { added = [.. Side(own: true).Select(static unit => unit.Shown)] });
        _player.Send(new SC_SPAWN_FIELD_OBJECT { fieldObjects = [.. Enemies] });
        _next = _realm.After(Step, Tick);
    }

    /// <summary>Ends all fights, and takes the troops from the client. It hears of a victory, also if it leaves over a boss's last words.</summary>
    public void Clear()
    {
        _next?.Dispose();
        if (_victory is not null)
            _player.Send(_victory);
        foreach (var unit in _units.ToArray())
            Remove(unit);
    }

    private IEnumerable<Unit> Side(bool own) => _units.Where(unit => unit.IsOwn == own);

    private void Tick()
    {
        var now = _realm.Now;
        (_seconds, _lastTick) = ((float)(now - _lastTick).TotalSeconds, now);
        if (!Side(own: false).Any())
            End();
        else if (!Side(own: true).Any())
            Lose(EAdventureDefaultType.Annihilation);
        else if (_victory is null && (now - _began!.Value).TotalSeconds >= _area.BattleLimitSec)
            Lose(EAdventureDefaultType.TimeLimit);
        else
        {
            foreach (var unit in _units)
                Act(unit, mayHunt: now >= (unit.IsOwn ? _ownSetOutAt : _setOutAt));
            _next = _realm.After(Step, Tick);
        }
    }

    // Whoever still stands is seen on the client's field until the player leaves it.
    private void End()
    {
        _began = null;
        _realm.Feature<AdventureFeature>().Close(_player);
    }

    // With the last blow, so that it counts though the game is closed then.
    private void Win()
    {
        var elapsed = _realm.Now - _began!.Value;
        var flags = Flag(EAdventureClearFlag.Clear, true);
        flags |= Flag(EAdventureClearFlag.AllAlive, !_hasLostTroop);
        flags |= Flag(EAdventureClearFlag.TimeAttack, elapsed.TotalSeconds <= _area.ChallengeSec);
        var stars = BitOperations.PopCount((uint)flags);
        _victory = new SC_ADVENTUREAREA_CLEAR
        {
            chapterId = _chapter.TemplateId,
            adventureAreaNumber = _area.AdventureAreaNumber,
            starCount = stars,
            starClearFlag = (byte)flags,
        };
        _realm.Feature<AdventureFeature>().Record(_player, _chapter, _area, stars);

        static int Flag(EAdventureClearFlag mission, bool isMet) => isMet ? 1 << (int)mission : 0;
    }

    private void Lose(EAdventureDefaultType reason)
    {
        _player.Send(
            new SC_ADVENTUREAREA_DEFAULT
            {
                chapterId = _chapter.TemplateId,
                adventureAreaNumber = _area.AdventureAreaNumber,
                defaultType = reason,
            }
        );
        End();
    }

    private Unit MakeOwn(AdventureAreaTroopData order)
    {
        var owned = _player.Part<Army>().Commanders;
        var troop = new UserTroopData
        {
            type = EFieldObjectType.UserTroop,
            characterId = _player.CharacterId,
            characterName = _realm.People.Find(_player.CharacterId)!.Name,
            allianceInitial = "",
            troopCurrency = [],
            troop = new TroopData
            {
                commanderId = order.commanderId,
                subCommanderId = order.subCommanderId,
                troopBattleRange = BattleRange,
                soldierData = [.. order.soldierList],
                targetRelationData = new FieldObjectTargetRelationData(),
            },
        };
        Place(troop, OwnSlots, order.slot, _field.AdventureTroopSlotList.First(slot => slot.Index == order.slot).SpotTemplateId);
        troop.troop.moveData = new FieldObjectMoveData { path = [troop.position], targetPosition = troop.position };
        troop.battleData.maxSoldierAmount = order.soldierList.Sum(static kind => kind.amount);
        troop.battleData.curSoldierAmount = troop.battleData.maxSoldierAmount;
        (troop.battleData.commanderId, troop.battleData.subCommanderId) = (order.commanderId, order.subCommanderId);
        var fighter = new Fighter(_realm, troop, troop.troop.soldierData)
        {
            Owner = _player,
            CharacterId = _player.CharacterId,
            Commanders = [.. new[] { order.commanderId, order.subCommanderId }.Where(owned.ContainsKey).Select(id => owned[id])],
        };
        return new Unit(fighter, troop.troop, OwnSpeed);
    }

    private Unit MakeEnemy(DataCenter.AdventureArea.AdventureEnemySlotNode slot)
    {
        var level = _realm.Tables.NpcLevel.GetDataNode(slot.NpcLevelId)!;
        var preset = level.RefNodeBy_TroopPreset()!;
        var enemy = new NPCData
        {
            type = EFieldObjectType.NPC,
            npcType = ENPCType.Adventure,
            npcTemplateId = level.TemplateId,
            npcLevel = level.Level ?? 0,
            spawnTime = _realm.Now.UtcDateTime,
            troop = new TroopData(),
            ownerName = "",
        };
        Place(enemy, EnemySlots, slot.Index, slot.SpotTemplateId);
        var leader = preset.RefNodeBy_MainCommanderBasicSet();
        _realm
            .Feature<MapFeature>()
            .ArmMonster(enemy, enemy.troop, leader, preset.SoldierList.Select(static one => (one.Id, (long)one.Count)));
        return new Unit(_realm.Feature<BattleFeature>().MonsterOf(enemy, enemy.troop, leader), enemy.troop, EnemySpeed)
        {
            Turn = TurnOf(slot.Index),
            IsBoss = slot.IsBoss,
        };
    }

    // The first slot's enemy, a boss where there is one, is always among the last. Stages of one land differ in who comes together.
    private int TurnOf(int slot)
    {
        var oneByOne = EnemySlots.Count - slot;
        return (_chapter.ChapterNumber, _area.AdventureAreaNumber) switch
        {
            (1, 1) => 0,
            (1, _) or (_, 2 or 3) => oneByOne,
            // One alone, then two, then the last.
            (_, 4) => (oneByOne + 1) / 2,
            _ => slot == 1 ? 1 : 0,
        };
    }

    private void Place(FieldObjectData one, List<AdventureObjectSpawnParam> slots, int slot, int spotId)
    {
        var spots = _realm.Tables.AdventureFieldSpawnSpots.FieldMapInfoList.First(map => map.Index == _field.MapIndex);
        var place = spots.SpotDataList.First(spot => spot.TemplateId == spotId).Position;
        one.objectId = slots.First(promised => promised.slotIndex == slot).objectId;
        one.serverId = _realm.WorldId;
        one.dataType = EFieldObjectDataType.InstanceDungeon;
        one.position = new Vector2(place.X, place.Y);
        one.radius = Radius;
        one.battleData = new FieldObjectBattleData();
    }
}
