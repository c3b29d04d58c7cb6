using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>Which chunks a field is made of.</summary>
public enum EChunkResourceAssetType
{
    MainChunk,
    AdventureChunk,
    ForcedTutorialBattleChunk,
}

/// <summary>What the terrain has to know about a field.</summary>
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

    /// <summary>Land belongs to alliances and kingdoms.</summary>
    public bool UseTerritory { get; }

    /// <summary>Only the ground around the view is there; else all of it at once.</summary>
    public bool RenderMapByChunk { get; }

    /// <summary>Trees and rocks; the lowest graphic quality does without.</summary>
    public bool ShouldRenderDecos => FieldType == EClientFieldType.ForcedTutorialBattle || Options.GraphicQuality > 0;

    /// <summary>The ground looks the same from all distances.</summary>
    public bool SingleLOD => _camera?.SingleLOD ?? false;

    /// <summary>The ground's height.</summary>
    public float OffsetZ => _camera?.OffsetZ ?? 0;

    public FieldTransformObject.Category Parents => FieldTransformManager.Instance.Of(FieldLevelType);

    public FieldManager.FieldEntryData FieldEntryData { get; private set; }
    public int MapIndex => FieldEntryData.MapIndex;
    public MapInfo? MapInfo => FieldEntryData.MapInfo;

    /// <summary>The ground of the whole field.</summary>
    public Area WorldBounds { get; private set; }

    /// <summary>How far the camera shows what lies around it.</summary>
    public virtual float Shore => CameraManager.OpenSea;

    public Vector3 Center => new(WorldBounds.Centre, OffsetZ);

    /// <summary>A field without a map leaves the ground as it is.</summary>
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

    /// <summary>The whole map, unless a kind of field keeps the camera to a part of it.</summary>
    protected virtual Area GetBounds(MapInfo map) => new(0, 0, map.MapSize * map.ChunkSize, map.MapSize * map.ChunkSize);
}

/// <summary>What the views have to know about a field.</summary>
public class FieldChangeFieldObjectDataBase(EClientFieldType fieldType)
{
    public EClientFieldType FieldType { get; } = fieldType;

    /// <summary>Below which objects of the scene the views stand.</summary>
    public FieldTransformObject.Category Parents => FieldTransformManager.Instance.Of(FieldContextBase.LevelOf(FieldType));
}
