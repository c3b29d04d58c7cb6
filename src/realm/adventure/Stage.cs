using System.Numerics;
using DataCenter;
using AreaRow = DataCenter.Adventure.AdventureAreaNode;
using ChapterRow = DataCenter.Adventure.DataNode;

namespace Realm;

/// <summary>
/// One attempt at an area of the adventure, on a small field that only its player sees. Nothing on it blocks a troop's way.
/// </summary>
internal sealed partial class Stage
{
    private const float Radius = 4;
    private const float BattleRange = 6;
    private const float OwnSpeed = 6;
    private const float EnemySpeed = 3.5f;
    private static readonly TimeSpan Step = TimeSpan.FromSeconds(0.25);

    // How long the player can give orders before the first enemies set out.
    private static readonly TimeSpan FirstPause = TimeSpan.FromSeconds(3);

    // How long the next wave of enemies waits after the wave before it has fallen.
    private static readonly TimeSpan NextTurnPause = TimeSpan.FromSeconds(5);

    // How much later than the enemies the player's troops set out by themselves. Both sides then meet far from the enemies who still wait,
    // which leaves room to charge at these later. The last wave has no such delay, unless it is also the first.
    private static readonly TimeSpan OwnDelay = TimeSpan.FromSeconds(4);

    private readonly RealmHost _realm;
    private readonly Player _player;
    private readonly ChapterRow _chapter;
    private readonly AreaRow _area;
    private readonly DataCenter.AdventureArea.DataNode _field;
    private readonly List<Unit> _units = [];
    private DateTimeOffset? _began;
    private DateTimeOffset _setOutAt,
        _ownSetOutAt;

    // When the troops last moved. The timer may be late, so they move by the time that has really passed: otherwise the client would show
    // them farther ahead than they are here.
    private DateTimeOffset _lastTick;
    private float _seconds;
    private RealmTimer? _next;
    private bool _hasLostTroop;

    // The message of victory; null until the last enemy falls. It is sent when the beaten are removed.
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

    /// <summary>The player's slots for troops, each with the object id that its troop will have.</summary>
    public List<AdventureObjectSpawnParam> OwnSlots { get; }
    public List<AdventureObjectSpawnParam> EnemySlots { get; }

    public bool IsLinedUp => _units.Count > 0;

    /// <summary>The player's soldiers by kind, as they were last sent to the client; null before that.</summary>
    public Dictionary<int, long>? Counted { get; set; }

    /// <summary>The enemies that still stand, in the order of their slots.</summary>
    public IEnumerable<FieldObjectData> Enemies => Side(own: false).Select(static unit => unit.Shown);

    /// <summary>Adds the player's troops, which have been checked before, and makes the enemies.</summary>
    public void LineUp(List<AdventureAreaTroopData> troops)
    {
        _units.AddRange(troops.Select(MakeOwn));
        _units.AddRange(_field.AdventureEnemySlotList.Select(MakeEnemy));
    }

    /// <summary>Starts the time and sends the troops, once the client has shown its signal for the start.</summary>
    public void Start()
    {
        if (!IsLinedUp || _began is not null)
            return;
        _began = _lastTick = _realm.Now;
        _setOutAt = _realm.Now + FirstPause;
        _ownSetOutAt = _setOutAt + OwnDelay;
        _player.Send(new SC_ADVENTURE_INGAME_START { startTime = _realm.Now.UtcDateTime });
        _player.Send(new SC_CHANGE_CHARACTER_OBJECT_DATA { added = [.. Side(own: true).Select(static unit => unit.Shown)] });
        _player.Send(new SC_SPAWN_FIELD_OBJECT { fieldObjects = [.. Enemies] });
        _next = _realm.After(Step, Tick);
    }

    /// <summary>
    /// Ends all fights, and removes the troops; from the client too, unless `End` has closed the stage. A victory that hasn't been sent yet
    /// is sent now, since the player may leave during a boss's last words.
    /// </summary>
    public void Clear()
    {
        _next?.Dispose();
        if (_victory is not null)
            _player.Send(_victory);
        foreach (var unit in _units.ToArray())
            Remove(unit);
    }

    /// <summary>
    /// Closes the stage. The client isn't told to remove the troops that still stand, so the player sees them until leaving the field.
    /// </summary>
    public void End()
    {
        _began = null;
        _realm.Feature<AdventureFeature>().Close(_player);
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

    // Saves the victory at the last blow, so that it counts even if the game is closed right after it.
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
            troop = new TroopData
            {
                commanderId = order.commanderId,
                subCommanderId = order.subCommanderId,
                troopBattleRange = BattleRange,
                soldierData = [.. order.soldierList],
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
        return new Unit(fighter, troop.troop, SpeedOf(order));
    }

    // Returns the speed of one of the player's troops, in map units a second. Without bonuses all kinds of soldiers are equally fast here.
    // As on the map, the kind with the least bonus sets the pace.
    private float SpeedOf(AdventureAreaTroopData order)
    {
        var stats = _realm.Stats.Of(_player);
        var (main, sub) = (StatsOf(order.commanderId), StatsOf(order.subCommanderId));
        var bonus = order
            .soldierList.Select(group => _realm.Tables.Soldier.GetDataNodeByIndex(group.templateId)!)
            .Min(kind => TroopRules.GetSpeedBonus(stats, kind.UnitCategory, main, sub, isRallyTroop: false));
        return TroopRules.Increase(stats, OwnSpeed, bonus);

        CommanderStats? StatsOf(int id) =>
            _player.Part<Army>().Commanders.TryGetValue(id, out var commander) ? CommanderStats.Of(_realm.Tables, commander) : null;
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

    // Returns the number of the wave in which an enemy sets out. The enemy of the first slot, who is the boss if there is one, is always in
    // the last wave. The stages of a chapter differ in which enemies come together.
    private int TurnOf(int slot)
    {
        var oneByOne = EnemySlots.Count - slot;
        return (_chapter.ChapterNumber, _area.AdventureAreaNumber) switch
        {
            (1, 1) => 0,
            (1, _) or (_, 2 or 3) => oneByOne,
            // One enemy sets out first, and then two at a time.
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
