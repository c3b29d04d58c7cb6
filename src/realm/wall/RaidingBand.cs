using System.Numerics;

namespace Realm;

/// <summary>
/// The hillfolk who raid a player's city, as the map shows them: they gather before their camp, walk to the wall and fight there. They are
/// only shown: `WallFeature` works out the damage, and nobody can attack them.
/// </summary>
internal sealed class RaidingBand
{
    /// <summary>How long the band fights at the wall.</summary>
    public static readonly TimeSpan StormTime = TimeSpan.FromSeconds(12);

    // The distance from the middle of the camp to the place where the band gathers, in map units.
    private const float BeforeCamp = 14;

    // The fraction of the band that is left when it flees.
    private const double ShareLeftAtEnd = 0.3;

    private readonly RealmHost _realm;
    private readonly CityData _city;
    private readonly NPCData _band;
    private readonly Vector2 _aim;
    private readonly List<Vector2> _way;
    private readonly DateTimeOffset _setsOut,
        _arrives;

    /// <summary>Makes a band whose fight is over after the time `left`.</summary>
    public RaidingBand(RealmHost realm, CityData city, NPCData camp, TimeSpan left)
    {
        (_realm, _city, _band, _aim) = (realm, city, camp.Clone(), city.position);
        _band.objectId = realm.NextId().objectId;
        _band.position = Marches.Toward(camp.position, _aim, BeforeCamp);
        // The camp may be in a fight of its own, so the band has battle data of its own.
        _band.battleData = new FieldObjectBattleData
        {
            commanderId = camp.battleData.commanderId,
            maxSoldierAmount = camp.battleData.maxSoldierAmount,
            curSoldierAmount = camp.battleData.maxSoldierAmount,
            isWander = true,
        };
        _way = realm.Ground.FindWay(_band.position, _aim) ?? [_band.position, _aim];
        _way[^1] = Marches.Toward(_aim, _way[^2], city.radius + _band.radius);
        Order(EMoveState.Move, _way);
        _arrives = realm.Now + left - StormTime;
        _setsOut = _arrives - Marches.TimeOf(_band.troop.moveData);
        Order(EMoveState.StopNormal, [_band.position]);
        Map.Sight.Show(_band);
    }

    public NPCData Band => _band;

    /// <summary>Whether the city has moved since the band began to gather.</summary>
    public bool IsInVain => _aim != _city.position;

    private MapFeature Map => _realm.Feature<MapFeature>();

    /// <summary>Moves the band on. Called once a second.</summary>
    public void GoOn()
    {
        if (_realm.Now >= _arrives)
            Fight();
        else if (_realm.Now >= _setsOut)
            Walk();
        Map.Sight.Follow(_band);
    }

    public void Leave(bool isBeaten)
    {
        if (_city.battleData.targetObjectId == _band.objectId)
            Face(_city, 0);
        if (isBeaten)
            Map.Sight.Tell(_band.objectId, new SC_FIELD_OBJECT_BATTLE_LOSE { targetIds = [new ObjectIdType(_band.objectId)] });
        Map.Sight.Hide(_band);
    }

    private void Walk()
    {
        var isNews = _band.troop.moveData.state != EMoveState.Move;
        if (isNews)
            Order(EMoveState.Move, _way);
        Map.Marches.MoveOn(_band, _band.troop.moveData, _setsOut);
        if (isNews)
            Map.Sight.TellMove(_band.objectId, _band.troop.moveData, _band.position);
    }

    private void Fight()
    {
        if (_band.troop.moveData.state != EMoveState.StopBattle)
        {
            _band.position = _way[^1];
            Order(EMoveState.StopBattle, [_band.position]);
            Map.Sight.TellMove(_band.objectId, _band.troop.moveData, _band.position);
        }
        var battle = _band.battleData;
        var part = Math.Min(1, (_realm.Now - _arrives) / StormTime);
        var left = (long)Math.Ceiling(battle.maxSoldierAmount * (1 - part * (1 - ShareLeftAtEnd)));
        var fallen = Math.Max(0, battle.curSoldierAmount - left);
        battle.curSoldierAmount -= fallen;
        Face(_band, _city.objectId);
        Map.Sight.Tell(
            _band.objectId,
            new SC_TROOP_DAMAGE
            {
                data =
                [
                    new DamageData
                    {
                        targetId = new ObjectIdType(_band.objectId),
                        attackerIdList = [new ObjectIdType(_city.objectId)],
                        damage = fallen,
                    },
                ],
            }
        );
        // While others attack the city, its record shows the numbers of that fight.
        if (_realm.Feature<BattleFeature>().IsFighting(_city))
            return;
        var defenders = _realm.Feature<BattleFeature>().DefendersOf(_city.characterId).Soldiers.Sum(static group => group.amount);
        _city.battleData.maxSoldierAmount = _city.battleData.curSoldierAmount = Math.Max(1, defenders);
        Face(_city, _band.objectId);
    }

    private void Face(FieldObjectData one, long enemyId)
    {
        one.battleData.targetObjectId = enemyId;
        one.battleData.state = enemyId == 0 ? EBattleState.Idle : EBattleState.Battle;
        one.battleData.serverState = enemyId == 0 ? EBattleServerState.NotInBattle : EBattleServerState.BattleStand;
        var change = new UpdateTroopBattleData { objectId = one.objectId, battleData = one.battleData };
        Map.Sight.Tell(change, one == _city ? _realm.People.PlayerOf(_city.characterId) : null);
    }

    private void Order(EMoveState state, List<Vector2> path) =>
        _band.troop.moveData = new FieldObjectMoveData
        {
            state = state,
            prevState = _band.troop.moveData.state,
            path = path,
            pathIndex = Math.Min(1, path.Count - 1),
            targetPosition = path[^1],
            targetObjectId = _city.objectId,
            speed = _band.troop.moveData.speed,
        };
}
