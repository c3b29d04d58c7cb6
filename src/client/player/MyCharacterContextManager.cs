using System.Numerics;
using DataCenter;
using R3;

namespace Verdanth;

/// <summary>
/// Knows who the player is: the character, its city, its world, and what it owns. Only the server's messages change this data; other code
/// reads it and listens to its signals.
/// </summary>
public sealed partial class MyCharacterContextManager : VanillaSingleton<MyCharacterContextManager>
{
    private readonly Dictionary<ENPCType, CommonNPCKillInfo> _npcKillInfos = [];
    private readonly Lifetime _myCityUse = new(),
        _ageUse = new();

    /// <summary>The server that the player has logged in to. A visit to another world does not change it.</summary>
    public ServerInfo ServerInfo { get; } = new();

    public VipInfo Vip { get; } = new();
    public AccessTimeReward AccessTimeReward { get; } = new();

    /// <summary>Null until the server has sent the character.</summary>
    public CharacterContextData? MyCharacterContextData { get; private set; }

    public long CityObjectId { get; private set; }
    public Vector2 CityPosition { get; private set; }

    /// <summary>The age that the city has reached.</summary>
    public ReactiveProperty<EAge> AgeReactive { get; } = new(EAge.AGE1);
    public EAge Age => AgeReactive.Value;

    /// <summary>The record of the player's city; null until the server has sent it, and while the player visits another world.</summary>
    public FieldObjectCity? MyCityData { get; private set; }

    /// <summary>The player's city as it is drawn on the map; null while the city is out of sight.</summary>
    [Listed]
    public City? MyCity => FieldObjectManager.Instance.GetFieldObject<City>(CityObjectId);

    /// <summary>What happened to the city while the player was away.</summary>
    public ECityNotificationType NotificationOnLogin { get; set; }

    public Signal<Vector2> OnMyCityPositionChanged { get; } = new();
    public Signal<CharacterContextData> OnMyCharacterDataChanged { get; } = new();

    /// <summary>Raised when the player's city has been put on the map.</summary>
    public Signal<FieldObjectCity> OnMyTempleInitialized { get; } = new();

    /// <summary>Raised with the old level when the temple has reached a new one.</summary>
    public Signal<int> OnMyTempleLevelUpUpdated { get; } = new();

    public long CharacterId => MyCharacterContextData?.CharacterId ?? 0;
    public ECivilizationType CurrentCivilizationType => MyCharacterContextData?.CivilizationType ?? ECivilizationType.Korea;
    public ECivilizationType OriginalCivilizationType => MyCharacterContextData?.OriginalCivilizationType ?? ECivilizationType.Korea;
    public DataCenter.CivilizationBasic.DataNode? CivilizationDataNode =>
        DataContext.Tables?.CivilizationBasic?.GetDataNode(CurrentCivilizationType);

    public int ServerId => ServerInfo.Id;
    public int ServerOriginId => ServerInfo.OriginId;

    public EWorldType MyWorldType() => ServerInfo.WorldType;

    public bool InSvSServer() => ServerInfo.WorldType == EWorldType.SvS;

    public bool IsMyServerId(int serverId) => serverId == ServerInfo.Id;

    public bool IsMyServerOriginId(int serverId) => serverId == ServerInfo.OriginId;

    /// <summary>
    /// Whether an id stands for the player's world. During a war of the kingdoms, some data still has the kingdom's id; after the war,
    /// positions that were shared in the chat keep the battlefield's id.
    /// </summary>
    public bool IsMyWorld(int serverId) =>
        serverId == ServerInfo.Id || serverId == ServerInfo.OriginId || serverId == SVSInfoManager.Instance.BattlefieldId;

    public bool IsMyCity(long objectId) => objectId != 0 && objectId == CityObjectId;

    public bool IsMyCharacter(long characterId) => characterId != 0 && characterId == CharacterId;

    public bool IsMyCharacter(string name) => MyCharacterContextData?.Name == name;

    /// <summary>True when the temple has reached the level that opens the chronicle.</summary>
    public bool IsChronicleOpened { get; private set; }

    /// <summary>Returns the highest level of these monsters that the player may attack; 0 when there is no limit.</summary>
    public int GetNPCKillMax(ENPCType type) => _npcKillInfos.TryGetValue(type, out var beaten) ? beaten.Level + 1 : 0;

    public override void Restart()
    {
        _npcKillInfos.Clear();
        _myCityUse.Dispose();
        _ageUse.Dispose();
        _resourceInfo.Dispose();
        base.Restart();
    }

    // --- Messages from the server

    /// <summary>
    /// Sets the server at the login, before any data about the character comes. Later messages come from visits to other worlds and are
    /// ignored.
    /// </summary>
    public void SetServerInfo(SC_SERVER_INFO info)
    {
        if (ServerInfo.Id == 0)
            ServerInfo.SetData(info);
    }

    public void UpdateCharacterData(SC_CHANGE_CHARACTER_DATA data)
    {
        GameStarter.ExtraContextData.SetCharacterId(data.characterId, data.characterName);
        MyCharacterContextData = new CharacterContextData(
            data.characterImageIndex,
            data.characterName,
            data.characterId,
            ServerInfo.OriginId,
            data.civilType
        )
        {
            OriginalCivilizationType = data.originalCivilType,
        };
        OrvekPlayerPrefsKey.TakeOverShared();
        var oldPosition = CityPosition;
        CityObjectId = data.cityObjectId;
        if (WorldUtil.IsInWorld(data.position))
            CityPosition = data.position;
        CameraManager.Instance.MyCityPosition = CityPosition;
        ShowProfileImage(data.characterImageIndex);
        if (!Geometry.Same(oldPosition, CityPosition))
        {
            BWKelvarManager.Instance.Kelvar.SendAssignInfoUser("fieldid", TerrainManager.Instance.GetCityAreaId(CityPosition));
            OnMyCityPositionChanged.Raise(CityPosition);
        }
        OrvekPlayerPrefs.TryGetLongListUnique(KeyAccountFavoriteCharacters, _accountFavoriteCharacters);
        OnMyCharacterDataChanged.Raise(MyCharacterContextData);
    }

    /// <summary>Sets the city's age, an era, as the server has sent it. From then on the temple's level decides.</summary>
    public void InitAge(SC_LOAD_AGE message)
    {
        AgeReactive.Value = message.age;
        _ageUse.Clear();
        VillageManager.MyVillageData.LatestAge.Skip(1).Subscribe(_ageUse, age => AgeReactive.Value = age);
    }

    public void SpawnMyCity(CityData data)
    {
        if (MyCityData is { } city)
        {
            city.Update(data);
            return;
        }
        MyCityData = FieldObjectContextManager.Instance.CreateFieldObject(data, isFieldSpawnInView: true) as FieldObjectCity;
        if (MyCityData is null)
            return;
        CameraManager.Instance.SetViewPointOnField(MyCityData.Position);
        // Starts with the camera close above the city. From higher up, the game would also load the map around the city, which the camera's
        // first flight does not show.
        if (GameStarter.FlushGameStateParam.InitCameraAction == EInitCameraAction.ZoomInMyCity)
            CameraManager.Instance.StandOverCity();
        MyCityData.OnTempleLevelChanged.Listen(_myCityUse, OnUpdateMyTempleLevelUp);
        OpenChronicle(MyCityData.TempleLevel);
        OnMyTempleInitialized.Raise(MyCityData);
    }

    /// <summary>Removes the player's city from the map, when the player leaves for another world.</summary>
    public void DespawnMyCity()
    {
        _myCityUse.Clear();
        MyCityData = null;
        FieldObjectContextManager.Instance.DestroyFieldObject(CityObjectId, EDestroyReason.ChunkSync, force: true);
    }

    /// <summary>Raised when the levels of monsters that the player may attack have changed.</summary>
    public Signal OnNPCKillMaxChanged { get; } = new();

    public void RecordNPCKill(IEnumerable<NPCKillMaxRecord> records)
    {
        foreach (var record in records)
            if (_npcKillInfos.TryGetValue(record.npcType, out var known))
                known.UpdateLevel((int)record.level);
            else
                _npcKillInfos[record.npcType] = CommonNPCKillInfo.CreateInstance(record);
        OnNPCKillMaxChanged.Raise();
    }

    private void OnUpdateMyTempleLevelUp(int prevLevel)
    {
        OpenChronicle(MyCityData!.TempleLevel);
        OnMyTempleLevelUpUpdated.Raise(prevLevel);
    }

    private void OpenChronicle(int templeLevel)
    {
        var opening = DataContext.Tables.ContentsOpen.DataList.LastOrDefault(static row =>
            row.OpenContentsList.Any(static one => one.ContentsType == EContentsType.Chronicle)
        );
        IsChronicleOpened |= templeLevel >= (opening?.TempleLevel ?? 0);
    }
}
