using System.Numerics;
using DataCenter;

namespace Verdanth;

/// <summary>
/// Creates, moves and removes the troops of the tutorial's battle without the server, by the same calls that the server's messages make.
/// </summary>
public sealed class ForcedTutorialBattleManager : VanillaSingleton<ForcedTutorialBattleManager>
{
    public const long UserCityObjectId = -10000;

    // Map units a second, for a troop whose soldiers have no speed of their own.
    private const float MoveSpeed = 1.2f;

    // The radius of each troop in the battle, in map units.
    private const float Radius = 3.5f;
    private const float TurnSeconds = 1;

    private readonly Dictionary<long, ClientControlFieldObject> _objects = [];
    private readonly List<TutorialBattle> _battles = [];
    private bool _isRunning;

    /// <summary>Whether the tutorial's battle is over. Before that, the server is asked neither for the map nor for paths.</summary>
    public bool IsBattleTutorialFinished { get; private set; } = true;
    public static bool IsBattleAhead => !Instance.IsBattleTutorialFinished;

    private static MyCharacterContextManager Me => MyCharacterContextManager.Instance;

    /// <summary>Returns how the troop stands to the player; null for a troop that is not part of the tutorial's battle.</summary>
    public static ERelationship? RelationshipOf(long objectId) => Instance.GetClientControlFieldObject(objectId)?.Relationship;

    public ClientControlFieldObject? GetClientControlFieldObject(long objectId) => _objects.GetValueOrDefault(objectId);

    public bool IsInBattle(ClientControlFieldObject? one) => _battles.Exists(battle => battle.OpponentOf(one) is not null);

    public void OnChangedTutorialData(bool isBattleAhead)
    {
        var hasEnded = !IsBattleTutorialFinished && !isBattleAhead;
        IsBattleTutorialFinished = !isBattleAhead;
        if (!hasEnded)
            return;
        Clear();
        FieldObjectContextManager.Instance.ResyncObject();
    }

    public void AddMyCity() => Add(UserCityObjectId, Me.MyCityData, ERelationship.Me);

    /// <summary>Adds a troop of enemies. Null when the id is taken or a table's row is missing.</summary>
    public ClientControlFieldObject? SpawnNpcTroop(int npcTemplateId, Vector2 spawnPosition, long objectId)
    {
        var level = DataContext.Tables.NpcLevel.GetDataNodeByIndex(npcTemplateId);
        if (_objects.ContainsKey(objectId) || level?.RefNodeBy_TroopPreset() is not { } preset)
            return null;
        var record = new NPCData
        {
            type = EFieldObjectType.NPC,
            npcType = level.RefNodeBy_GroupId()?.NpcType ?? ENPCType.Tutorial,
            npcTemplateId = npcTemplateId,
            npcLevel = 1,
            spawnTime = TimeUtil.Now,
            spawnSpotTemplateId = -1,
            tutorialSpawnOwner = Me.CharacterId,
            ownerName = "",
        };
        var soldiers = preset.SoldierList.Select(static kind => SoldierData.Of(kind.RefNodeBy_Id()!.TemplateId, kind.Count));
        var commander = preset.RefNodeBy_MainCommanderBasicSet()?.RefNodeBy_CommanderBasicId()?.TemplateId ?? 0;
        var second = preset.RefNodeBy_SubCommanderBasicSet()?.RefNodeBy_CommanderBasicId()?.TemplateId ?? 0;
        record.troop = Describe(record, objectId, spawnPosition, (commander, second), [.. soldiers]);
        return Add(objectId, FieldObjectContextManager.Instance.CreateFieldObject(record, isFieldSpawnInView: true), ERelationship.Enemy);
    }

    /// <summary>
    /// Adds a troop of the player's, under the first commander of the player's civilization. Null when the id is taken or a table's row is
    /// missing.
    /// </summary>
    public ClientControlFieldObject? SpawnUserTroop(int soldierTemplateId, long soldierAmount, Vector2 spawnPosition, long objectId)
    {
        var starter = DataContext.Tables.CommanderBasic.GetDataNode(Me.CivilizationDataNode?.CommanderNode.StarterId ?? "");
        if (_objects.ContainsKey(objectId) || starter is null || Me.MyCityData is not { } city)
            return null;
        var record = new UserTroopData
        {
            type = EFieldObjectType.UserTroop,
            characterId = Me.CharacterId,
            characterName = city.Nickname,
            allianceId = city.AllianceId,
            allianceInitial = city.AllianceInitial,
            templeLevel = city.TempleLevel,
            isTutorialObject = true,
            troopCurrency = [],
        };
        var soldiers = SoldierData.Of(soldierTemplateId, soldierAmount);
        record.troop = Describe(record, objectId, spawnPosition, (starter.TemplateId, 0), [soldiers]);
        MyTroopContextMananger.Instance.AddUserTroopData(record);
        return Add(objectId, TroopManager.Instance.OnAddUserTroopData(record), ERelationship.Me);
    }

    /// <summary>Removes an object from the battle, with its fights.</summary>
    public void DespawnTroop(long objectId)
    {
        if (!_objects.Remove(objectId, out var gone))
            return;
        var opponents = _battles.Select(battle => battle.OpponentOf(gone)).OfType<ClientControlFieldObject>().ToList();
        _battles.RemoveAll(battle => battle.OpponentOf(gone) is not null);
        opponents.ForEach(FaceNext);
        if (gone.FieldObj is FieldObjectUserTroop)
        {
            MyTroopContextMananger.Instance.DeleteUserTroopData([objectId]);
            TroopManager.Instance.On_Delete_SCOUT_OR_TROOP_DATA([objectId]);
        }
        else if (gone.FieldObj is FieldObjectTroop)
            FieldObjectContextManager.Instance.DestroyFieldObject(objectId, EDestroyReason.DeleteLatest);
        else
            gone.ForgetBattle();
    }

    /// <summary>Moves a troop straight up to the target's edge, or to the given position when `targetObjectId` is 0.</summary>
    public void MoveTroop(long troopId, long targetObjectId, float movePosX, float movePosY)
    {
        if (GetClientControlFieldObject(troopId) is not { FieldObj: FieldObjectTroop troop } mover)
            return;
        var speed = troop.Soldiers.Max(static kind => kind.GetSoldierData()?.MoveSpeed) ?? MoveSpeed;
        if (targetObjectId == 0)
            mover.MoveTo(new Vector2(movePosX, movePosY), (float)speed);
        if (GetClientControlFieldObject(targetObjectId)?.FieldObj is not { } target)
            return;
        // Both commanders' faces are shown when the fight begins. Loading them takes a moment, so it begins now.
        Assets.Expect(TroopFaces.OfCommander(troop.PrimaryCommanderId));
        Assets.Expect(TroopFaces.OfCommander(target.PrimaryCommanderId));
        var way = target.GetWorldPosition() - troop.GetWorldPosition();
        var length = way.Length() - troop.ServerRadius - target.ServerRadius;
        if (length > 0)
            mover.MoveTo(troop.GetWorldPosition() + Vector2.Normalize(way) * length, (float)speed);
    }

    public void Battle(long fieldObjId1, long fieldObjId2)
    {
        if (
            GetClientControlFieldObject(fieldObjId1) is { } first
            && GetClientControlFieldObject(fieldObjId2) is { } second
            && first != second
        )
            _battles.Add(new TutorialBattle(first, second));
    }

    public void Clear() => _objects.Keys.ToList().ForEach(DespawnTroop);

    private static TroopData Describe(
        FieldObjectData record,
        long objectId,
        Vector2 place,
        (int Main, int Second) commanders,
        List<SoldierData> soldiers
    )
    {
        var total = soldiers.Sum(static kind => kind.amount);
        (record.objectId, record.serverId, record.position, record.radius) = (objectId, Me.ServerId, place, Radius);
        record.dataType = FieldManager.Instance.GetCurrFieldStateMachine()?.FieldObjectDataType ?? EFieldObjectDataType.InstanceDungeon;
        record.battleData = new FieldObjectBattleData
        {
            commanderId = commanders.Main,
            subCommanderId = commanders.Second,
            maxSoldierAmount = total,
            curSoldierAmount = total,
        };
        return new TroopData
        {
            commanderId = commanders.Main,
            subCommanderId = commanders.Second,
            soldierData = [.. soldiers],
            troopBattleRange = Radius,
            moveData = new FieldObjectMoveData { path = [place], targetPosition = place },
            targetRelationData = new FieldObjectTargetRelationData(),
        };
    }

    private ClientControlFieldObject? Add(long objectId, FieldObjectCommon? one, ERelationship relationship)
    {
        if (one is null)
            return null;
        _objects[objectId] = new ClientControlFieldObject(one, relationship);
        if (!_isRunning)
            Disposables.Run(Run);
        return _objects[objectId];
    }

    // Moves the objects and plays the turns of their fights, as long as there are objects.
    private async Task Run(CancellationToken token)
    {
        _isRunning = true;
        var nextTurn = 0d;
        while (_objects.Count > 0)
        {
            await Wait.NextFrame(token);
            foreach (var one in _objects.Values)
                one.StopIfArrived();
            if (GameClock.Time < nextTurn)
                continue;
            nextTurn = GameClock.Time + TurnSeconds;
            PlayTurn();
        }
        _isRunning = false;
    }

    private void PlayTurn()
    {
        var dealt = new TurnDamage();
        _battles.ForEach(battle => battle.PlayTurn(dealt));
        dealt.Deliver();
        var finished = _battles
            .Where(static battle => battle.BattleFinished)
            .SelectMany(static battle => battle.FieldObjects)
            .Distinct()
            .ToList();
        _battles.RemoveAll(static battle => battle.BattleFinished);
        finished.ForEach(FaceNext);
        foreach (var fallen in finished.Where(static one => one.FieldObj.CurSoldierAmount <= 0))
            DespawnTroop(fallen.FieldObj.ObjectId);
    }

    private void FaceNext(ClientControlFieldObject one) =>
        one.Face(_battles.Find(battle => battle.OpponentOf(one) is not null)?.OpponentOf(one));
}
