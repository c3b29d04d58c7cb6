using System.Numerics;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// Who the player is, and which city is the player's.
public sealed class MyCharacterContextManager : VanillaSingleton<MyCharacterContextManager>
{
    private readonly Dictionary<ENPCType, int> _npcKillInfos = [];

    /// The world that the player is in.
    public SC_SERVER_INFO? ServerInfo { get; private set; }

    /// Null until the server has told of it.
    public SC_CHANGE_CHARACTER_DATA? MyCharacterContextData { get; private set; }

    public long CharacterId => MyCharacterContextData?.characterId ?? 0;
    public long CityObjectId => MyCharacterContextData?.cityObjectId ?? 0;
    public Vector2 CityPosition => MyCharacterContextData?.position ?? default;

    /// The own city on the map.
    public FieldObjectCity? MyCityData { get; private set; }

    public Signal<Vector2> OnMyCityPositionChanged { get; } = new();
    public Signal OnMyCharacterDataChanged { get; } = new();

    /// The own city has come to the map.
    public Signal<FieldObjectCity> OnMyTempleInitialized { get; } = new();

    public bool IsMyCity(long objectId) => objectId != 0 && objectId == CityObjectId;
    public bool IsMyCharacter(long characterId) => characterId != 0 && characterId == CharacterId;
    public bool IsMyServerOriginId(int serverId) => ServerInfo?.originId == serverId;
    public bool InSvSServer() => ServerInfo?.worldType == EWorldType.SvS;

    /// The highest level of these monsters that the player may attack; 0 when there is no limit.
    public int GetNPCKillMax(ENPCType type) => _npcKillInfos.TryGetValue(type, out var beaten) ? beaten + 1 : 0;

    /// The first counts until the game begins anew.
    public void SetServerInfo(SC_SERVER_INFO info) => ServerInfo ??= info;

    public void UpdateCharacterData(SC_CHANGE_CHARACTER_DATA data)
    {
        var old = CityPosition;
        MyCharacterContextData = data;
        CameraManager.Instance.MyCityPosition = data.position;
        if (!Geometry.Same(old, data.position)) OnMyCityPositionChanged.Raise(data.position);
        OnMyCharacterDataChanged.Raise();
    }

    public void RecordNPCKill(IEnumerable<NPCKillMaxRecord> records)
    {
        foreach (var record in records) _npcKillInfos[record.npcType] = (int)record.level;
    }

    public void SpawnMyCity(CityData data)
    {
        if (MyCityData is { } city)
        {
            city.Update(data);
            return;
        }
        MyCityData = FieldObjectContextManager.Instance.CreateFieldObject(data, isFieldSpawnInView: true) as FieldObjectCity;
        if (MyCityData is null) return;
        CameraManager.Instance.SetViewPointOnField(MyCityData.Position);
        OnMyTempleInitialized.Raise(MyCityData);
    }
}
