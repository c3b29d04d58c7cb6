namespace Verdanth;

/// <summary>Holds, for each kind of chunk, the ground and the plants that it consists of. The kinds are found by their ids.</summary>
public abstract class ChunkResourceBase<T> : AssetSingleton<T>, IChunkResource
    where T : ChunkResourceBase<T>, new()
{
    private Map<string, ChunkMetaData> _chunkMetaInfoDictionary = [];

    [Required]
    public AssetRef<Template> ChunkProxyTemplate { get; private set; }

    public ChunkMetaData? GetChunkMetaData(string id) => _chunkMetaInfoDictionary.Get(id);
}

public interface IChunkResource
{
    AssetRef<Template> ChunkProxyTemplate { get; }

    /// <summary>Returns the kind of chunk with this id; null when there is none.</summary>
    ChunkMetaData? GetChunkMetaData(string id);

    static IChunkResource? Of(EChunkResourceAssetType type) =>
        type switch
        {
            EChunkResourceAssetType.MainChunk => ChunkResource.Instance,
            EChunkResourceAssetType.AdventureChunk => AdventureChunkResource.Instance,
            EChunkResourceAssetType.ForcedTutorialBattleChunk => ForcedTutorialBattleChunkResource.Instance,
            _ => null,
        };
}

/// <summary>The kinds of chunks on the main map, where the players' cities stand.</summary>
public sealed class ChunkResource : ChunkResourceBase<ChunkResource>;

public sealed class AdventureChunkResource : ChunkResourceBase<AdventureChunkResource>;

public sealed class ForcedTutorialBattleChunkResource : ChunkResourceBase<ForcedTutorialBattleChunkResource>;

/// <summary>The land of a kind of chunk, and what lies and grows on it at each range of zoom levels.</summary>
[Inline]
public sealed class ChunkMetaData
{
    private static readonly Color DryGrass = Color.Parse("#aac468");

    private Map<ELevelOfDetail, LODMeshMetaInfo> _lodMeshMetaData = [];
    private Map<ELevelOfDetail, LODMeshMetaInfo> _lodDecoMetaData = [];

    /// <summary>The colour of the chunk's ground, which blends into that of its neighbours.</summary>
    public Color Tone { get; private set; } = Color.White;

    /// <summary>How much of the chunk's ground is sand or snow, from 0 to 1.</summary>
    public float Bare { get; private set; }

    /// <summary>The colour of the chunk's grass. Where there is sand or snow, the rest of the grass is dry.</summary>
    public Color Turf => Bare > 0 ? DryGrass : Tone;

    /// <summary>Whether the land is green or a desert. Objects on the map are drawn accordingly.</summary>
    public ThemeType Theme { get; private set; } = ThemeType.Forest;

    /// <summary>About how much of the land woods cover, from 0 to 1. The minimap is coloured by this.</summary>
    public float PlanCover { get; private set; }

    /// <summary>
    /// The drawings, such as fields or lakes, that stand here and there between the woods on the map at the farthest zoom.
    /// </summary>
    public List<AssetRef<Sprite>> PlanSights { get; private set; } = [];

    public AssetRef<Template>? GetMesh(ELevelOfDetail level) => Find(_lodMeshMetaData, level);

    public AssetRef<Template>? GetDeco(ELevelOfDetail level) => Find(_lodDecoMetaData, level);

    // Returns the template for a zoom level. A level between two ranges belongs to the lower range; below the first and above the last
    // range there is nothing.
    private static AssetRef<Template>? Find(Map<ELevelOfDetail, LODMeshMetaInfo> ranges, ELevelOfDetail level)
    {
        (ELevelOfDetail From, LODMeshMetaInfo Info)? found = null;
        var last = ELevelOfDetail.LOD1;
        foreach (var (from, info) in ranges)
        {
            if (from > last)
                last = from;
            if (from <= level && (found is null || from > found.Value.From))
                found = (from, info);
        }
        return found is { } range && (range.From < last || level <= range.Info.MaxLOD) ? range.Info.Template : null;
    }

    /// <summary>
    /// What chunks show within a range of zoom levels. The range begins with the key in the dictionary and ends with `MaxLOD`.
    /// </summary>
    [Inline]
    public sealed class LODMeshMetaInfo
    {
        [Required]
        public ELevelOfDetail MaxLOD;

        [Required]
        public AssetRef<Template> Template;
    }
}
