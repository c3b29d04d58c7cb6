using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>
/// Where the stands of trees are that grow on chunks, or would grow beyond the map's edge, without laying these chunks. Near by they stand
/// closer together than from afar.
/// </summary>
public sealed class ChunkWoods(MapInfo map, bool areNear = false)
{
    // Seconds that a land's plants wait for the first chunk that needs them.
    private const double IdleSeconds = 30;

    private readonly Dictionary<string, List<(Vector2 Place, Sprite Drawing)>> _lands = [];

    public async Task<IEnumerable<(Vector2 Place, Sprite Drawing)>> In(int x, int y)
    {
        var land = map.GetOuterLand(x, y);
        if (!_lands.TryGetValue(land, out var stands))
            _lands[land] = stands = await Read(TerrainManager.Instance.GetLandAround(x, y));
        var turn = map.GetChunkInfo(x, y)?.ZAngle ?? 90 * (int)(Noise.At(x, y, 6) * 4);
        var chunk =
            Matrix3x2.CreateRotation(turn * MathF.PI / 180) * Matrix3x2.CreateTranslation(new Vector2(x + 0.5f, y + 0.5f) * map.ChunkSize);
        return stands.Select(stand =>
        {
            var place = Vector2.Transform(stand.Place, chunk);
            return (place, GroundDrawings.At(place, stand.Drawing) ?? stand.Drawing);
        });
    }

    private async Task<List<(Vector2 Place, Sprite Drawing)>> Read(ChunkMetaData land)
    {
        var stands = new List<(Vector2, Sprite)>();
        if (land.GetDeco(ELevelOfDetail.LOD9) is not { } template || await ObjectPool.TakeAsync(template, shown: false) is not { } plants)
            return stands;
        foreach (var wood in plants.FindAllBelow<Wood>())
        foreach (var group in wood.Groups)
            if (group.Wood?.Sprite is { } drawing && FieldSprites.Get($"stands/{drawing.Name}") == drawing)
                stands.Add(
                    (MathUtil.SwizzleXY(wood.Owner.LocalPosition + group.Owner.LocalPosition * (areNear ? wood.NearSize : 1)), drawing)
                );
        ObjectPool.Keep(plants, IdleSeconds);
        return stands;
    }
}
