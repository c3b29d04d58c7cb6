using System.Numerics;

namespace Verdanth;

/// <summary>The set of chunks, which are square parts of the ground, from which a field's ground is built.</summary>
public enum EChunkResourceAssetType
{
    MainChunk,
    AdventureChunk,
    ForcedTutorialBattleChunk,
}

/// <summary>What `TerrainManager` needs to know about the field that it shows.</summary>
public class FieldChangeTerrainDataBase
{
    private readonly CameraSettingResource.FieldCameraInitData? _camera;

    public FieldChangeTerrainDataBase(EClientFieldType fieldType)
    {
        FieldType = fieldType;
        FieldLevelType = FieldContextBase.LevelOf(fieldType);
        UseMapSync = UseTerritory = RenderMapByChunk = FieldLevelType == EClientFieldLevelType.Main;
        CameraSettingResource.Instance.TryGetFieldCameraInitData(fieldType, out _camera);
        ChunkResourceAssetType = fieldType switch
        {
            EClientFieldType.Adventure => EChunkResourceAssetType.AdventureChunk,
            EClientFieldType.ForcedTutorialBattle => EChunkResourceAssetType.ForcedTutorialBattleChunk,
            _ => EChunkResourceAssetType.MainChunk,
        };
    }

    public EClientFieldType FieldType { get; }
    public EClientFieldLevelType FieldLevelType { get; }
    public EChunkResourceAssetType ChunkResourceAssetType { get; }

    [Listed]
    public bool UseMapSync { get; }

    /// <summary>Whether land can belong to alliances and kingdoms.</summary>
    public bool UseTerritory { get; }

    /// <summary>
    /// Whether only the square parts of the ground near the visible part of the map are created. Otherwise the whole ground is created at
    /// once.
    /// </summary>
    public bool RenderMapByChunk { get; }

    /// <summary>
    /// Whether trees and rocks are drawn. The lowest graphic quality leaves them out, but not in the introduction's battle.
    /// </summary>
    public bool ShouldRenderDecos => FieldType == EClientFieldType.ForcedTutorialBattle || Options.GraphicQuality > 0;

    /// <summary>Whether the ground looks the same at all zoom levels.</summary>
    public bool SingleLOD => _camera?.SingleLOD ?? false;

    /// <summary>The ground's z position.</summary>
    public float OffsetZ => _camera?.OffsetZ ?? 0;

    public FieldTransformObject.Category Parents => FieldTransformManager.Instance.Of(FieldLevelType);

    public FieldManager.FieldEntryData FieldEntryData { get; private set; }
    public int MapIndex => FieldEntryData.MapIndex;
    public MapInfo? MapInfo => FieldEntryData.MapInfo;

    /// <summary>The player can move the camera only so that it looks at a point within this area, which is in map units.</summary>
    public Area WorldBounds { get; private set; }

    /// <summary>How far beyond `WorldBounds` the player can see, in map units.</summary>
    public virtual float Shore => CameraManager.OpenSea;

    public Vector3 Center => new(WorldBounds.Centre, OffsetZ);

    /// <summary>Shows the ground of this field. If the field has no map, the ground of the previous field stays.</summary>
    public void Enter(FieldManager.FieldEntryData entry)
    {
        FieldEntryData = entry;
        if (MapInfo is not { } map)
            return;
        WorldBounds = GetBounds(map);
        if (Parents.Parent is { } parent)
            parent.Position = new Vector3(0, 0, OffsetZ);
        TerrainManager.Instance.ChangeField(this);
    }

    /// <summary>Returns the area in which the camera may move: the whole map, unless a kind of field overrides this.</summary>
    protected virtual Area GetBounds(MapInfo map) => new(0, 0, map.MapSize * map.ChunkSize, map.MapSize * map.ChunkSize);
}

/// <summary>What `FieldObjectManager` needs to know about the field whose objects it draws.</summary>
public class FieldChangeFieldObjectDataBase(EClientFieldType fieldType)
{
    public EClientFieldType FieldType { get; } = fieldType;

    /// <summary>The parent scene objects of everything that is drawn for the field's objects.</summary>
    public FieldTransformObject.Category Parents => FieldTransformManager.Instance.Of(FieldContextBase.LevelOf(FieldType));
}
