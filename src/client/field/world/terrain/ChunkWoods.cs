using System.Numerics;

namespace Verdanth;

/// <summary>
/// Finds the groups of trees on the map's chunks, and on the land beyond the map's edge, without creating any chunks. With `areNear` it
/// returns them as they are when the camera is near: closer together.
/// </summary>
public sealed class ChunkWoods(MapInfo map, bool areNear = false)
{
    // Seconds for which the plants of a kind of land are kept, in case another chunk needs them.
    private const double IdleSeconds = 30;

    // Some small woods consist of this many small groups of trees. In their place one large group is returned, which covers as much ground.
    // If `areNear` is true, these woods are left out.
    private const int GrovesInStand = 4;

    // The groups of trees on a chunk, by the kind of land and the angle by which the chunk is turned. Positions are relative to the chunk's
    // middle.
    private readonly Dictionary<(string Land, float Turn), List<Stand>> _lands = [];

    /// <summary>
    /// One group of trees. The kind of ground at the position `Ground` decides which drawing is used. The group is left out if another kind
    /// of ground lies within `Reach` of that position.
    /// </summary>
    private readonly record struct Stand(Vector2 Place, Vector2 Ground, float Reach, Sprite Drawing);

    /// <summary>Returns the positions and drawings of all groups of trees on a chunk.</summary>
    public async Task<IEnumerable<(Vector2 Place, Sprite Drawing)>> In(int x, int y)
    {
        var turn = map.GetChunkInfo(x, y)?.ZAngle ?? 90 * (int)(Noise.At(x, y, 6) * 4);
        var land = (map.GetOuterLand(x, y), turn);
        if (!_lands.TryGetValue(land, out var stands))
            _lands[land] = stands = await Read(TerrainManager.Instance.GetLandAround(x, y), turn);
        var middle = new Vector2(x + 0.5f, y + 0.5f) * map.ChunkSize;
        return stands
            .Where(stand => TerrainManager.Instance.IsOneGround(middle + stand.Ground, stand.Reach))
            .Select(stand => (middle + stand.Place, GroundDrawings.At(middle + stand.Ground, stand.Drawing) ?? stand.Drawing));
    }

    private async Task<List<Stand>> Read(ChunkMetaData land, float turn)
    {
        var stands = new List<Stand>();
        if (land.GetDeco(ELevelOfDetail.LOD9) is not { } template || await ObjectPool.TakeAsync(template, shown: false) is not { } plants)
            return stands;
        var turned = Matrix3x2.CreateRotation(turn * MathF.PI / 180);
        foreach (var wood in plants.FindAllBelow<Wood>())
        {
            var middle = Vector2.Transform(MathUtil.SwizzleXY(wood.Owner.LocalPosition), turned);
            var groves = new List<Sprite>();
            foreach (var group in wood.Groups)
            {
                var place = Vector2.Transform(MathUtil.SwizzleXY(group.Owner.LocalPosition), turned);
                if (group.Wood is null || group.LookAt(wood.ShadeAt(place)) is not { } drawing)
                    continue;
                if (FieldSprites.Get($"stands/{drawing.Name}") is not { } stand)
                    continue;
                if (stand == drawing)
                    stands.Add(
                        new(middle + place * (areNear ? wood.NearSize : 1), middle + place * Wood.UsualSize, group.GroundReach, stand)
                    );
                else
                    groves.Add(stand);
            }
            if (!areNear && groves.Count == GrovesInStand)
                stands.Add(new(middle, middle, 0, groves[0]));
        }
        ObjectPool.Keep(plants, IdleSeconds);
        return stands;
    }
}
