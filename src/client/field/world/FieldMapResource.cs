using DataCenter;

namespace Verdanth;

/// <summary>The maps of one or more kinds of field. The server names each map by its index.</summary>
public abstract class FieldMapResourceBase<T> : AssetSingleton<T>
    where T : FieldMapResourceBase<T>, new()
{
    private Map<int, MapInfo> _fieldMapDictionary = [];

    public int BeginnerStageNumber { get; private set; } = 1;

    /// <summary>Returns null when there is no map with this index.</summary>
    public MapInfo? GetMyMapInfo(int mapIndex) => _fieldMapDictionary.Get(mapIndex);

    /// <summary>The first map of the list, with its index. Most worlds use this map. Null if there are no maps.</summary>
    public KeyValuePair<int, MapInfo>? UsualMap => _fieldMapDictionary.Count > 0 ? _fieldMapDictionary.At(0) : null;

    /// <summary>The map of the world in which the player is.</summary>
    [Listed]
    public MapInfo? GetMyMapInfo() => GetMyMapInfo(CurrentMapIndex);

    /// <summary>Returns the fixed positions of a type of object on a map; null when the map has none.</summary>
    public static DataCenter.FieldSpawnSpots.StaticSpotGroupNode? GetStaticSpotGroupNode(int mapIndex, EFieldObjectType type) =>
        DataContext
            .Tables.FieldSpawnSpots.FieldMapInfoList.FirstOrDefault(map => map.Index == mapIndex)
            ?.StaticSpotGroupList.FirstOrDefault(group => group.FieldObjectType == type);

    public static DataCenter.FieldSpawnSpots.StaticSpotGroupNode? GetStaticSpotGroupNode(EFieldObjectType type) =>
        GetStaticSpotGroupNode(CurrentMapIndex, type);

    private static int CurrentMapIndex => MyCharacterContextManager.Instance.ServerInfo.MapIndex;
}

/// <summary>The maps of kingdoms and of wars between kingdoms.</summary>
public sealed class FieldMapResource : FieldMapResourceBase<FieldMapResource>;

public sealed class AdventureFieldMapResource : FieldMapResourceBase<AdventureFieldMapResource>;

public sealed class ForcedTutorialBattleFieldMapResource : FieldMapResourceBase<ForcedTutorialBattleFieldMapResource>;
