using System.Numerics;

namespace Verdanth;

/// <summary>A chunk of the ground that the camera sees. What it shows depends on the camera's zoom level.</summary>
public sealed class ChunkProxy : Component, IPooled
{
    [Required]
    private TerrainObjectGroup _meshObjectGroup;
    private TerrainObjectGroup? _decoObjectGroup;
    private ChunkMetaData? _chunkMetaData;

    public int ChunkIndex { get; private set; }
    public string ChunkResourceId { get; private set; } = "";

    public void SetChunkMetaData(int index, ChunkInfo chunk, Vector2 place, IChunkResource resource)
    {
        (ChunkIndex, ChunkResourceId) = (index, chunk.ChunkResourceId);
        Owner.LocalPosition = new Vector3(place, 0);
        Owner.LocalAngles = new Vector3(0, 0, chunk.ZAngle);
        _chunkMetaData = resource.GetChunkMetaData(chunk.ChunkResourceId);
        OnLodChanged(TerrainManager.Instance.ShownLevel);
    }

    /// <summary>Whether everything on the chunk has been created.</summary>
    public bool IsThere => _meshObjectGroup.IsThere && (_decoObjectGroup?.IsThere ?? true);

    /// <summary>Shows the chunk's ground and plants for a zoom level. Returns false when these are shown already.</summary>
    public bool OnLodChanged(ELevelOfDetail level)
    {
        var isNew = _meshObjectGroup.Show(_chunkMetaData?.GetMesh(level));
        var plants = TerrainManager.Instance.ShouldRenderDecos ? _chunkMetaData?.GetDeco(level) : null;
        return _decoObjectGroup?.Show(plants) == true || isNew;
    }

    public void OnReused() { }

    public void OnReturn()
    {
        _chunkMetaData = null;
        _meshObjectGroup.Show(null);
        _decoObjectGroup?.Show(null);
    }
}

/// <summary>Either the ground of a chunk or the plants on it.</summary>
public sealed class TerrainObjectGroup : Component
{
    // Seconds for which the ground or the plants of a chunk are kept after they were last shown, in case the player zooms back.
    private const double IdleSeconds = 30;

    private string? _address;
    private SceneObject? _shown;

    public bool IsThere => _address is null || _shown.IsAlive();

    /// <summary>
    /// Shows this template in place of the one before; with null nothing is shown. Returns false when this template is shown already.
    /// </summary>
    public bool Show(AssetRef<Template>? template)
    {
        if (template?.Address == _address)
            return false;
        _address = template?.Address;
        ObjectPool.Keep(_shown, IdleSeconds);
        _shown = null;
        if (_address is not null)
            Fetch(_address).Forget();
        return true;
    }

    private async Task Fetch(string address)
    {
        var arrived = await ObjectPool.TakeAsync(address, Owner);
        // The zoom level may have changed while the template was loading.
        if (_address == address && !_shown.IsAlive())
            _shown = arrived;
        else
            ObjectPool.Keep(arrived, IdleSeconds);
    }
}
