using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>What chunks are made of, by their ids.</summary>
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

    /// <summary>Null when there is no such chunk.</summary>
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

/// <summary>The chunks of kingdoms.</summary>
public sealed class ChunkResource : ChunkResourceBase<ChunkResource>;

public sealed class AdventureChunkResource : ChunkResourceBase<AdventureChunkResource>;

public sealed class ForcedTutorialBattleChunkResource : ChunkResourceBase<ForcedTutorialBattleChunkResource>;

/// <summary>A chunk's land, and what lies and grows on it for ranges of zoom levels.</summary>
[Inline]
public sealed class ChunkMetaData
{
    private static readonly Color DryGrass = Color.Parse("#aac468");

    private Map<ELevelOfDetail, LODMeshMetaInfo> _lodMeshMetaData = [];
    private Map<ELevelOfDetail, LODMeshMetaInfo> _lodDecoMetaData = [];

    /// <summary>The colour of its ground, which runs into those of its neighbours.</summary>
    public Color Tone { get; private set; } = Color.White;

    /// <summary>How much of it is sand or snow, from 0 to 1.</summary>
    public float Bare { get; private set; }

    /// <summary>The colour of its grass, be that all of the ground or what sand and snow leave of it.</summary>
    public Color Turf => Bare > 0 ? DryGrass : Tone;

    /// <summary>Things on the map look different in each.</summary>
    public ThemeType Theme { get; private set; } = ThemeType.Forest;

    /// <summary>On the plan of the world: about how much of it woods cover, from 0 to 1, and what lies here and there between them.</summary>
    public float PlanCover { get; private set; }
    public List<AssetRef<Sprite>> PlanSights { get; private set; } = [];

    public AssetRef<Template>? GetMesh(ELevelOfDetail level) => Find(_lodMeshMetaData, level);

    public AssetRef<Template>? GetDeco(ELevelOfDetail level) => Find(_lodDecoMetaData, level);

    /// <summary>Between two ranges the lower one goes on; below the first and above the last there is nothing.</summary>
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

    /// <summary>What is shown from its key's level up to this one.</summary>
    [Inline]
    public sealed class LODMeshMetaInfo
    {
        [Required]
        public ELevelOfDetail MaxLOD;

        [Required]
        public AssetRef<Template> Template;
    }
}
