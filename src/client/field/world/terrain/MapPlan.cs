using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>
/// The plan of the world: marks for what grows on each chunk, in place of the thousands of things that really stand there. Farther out they
/// are fewer and larger.
/// </summary>
public sealed class MapPlan : Component
{
    // Chunks along the side of a piece, so that only what is in view is drawn.
    private const int PieceChunks = 10;

    // Chunks beyond the map's edge, where woods grow on the capes.
    private const int CapeChunks = 5;

    // This part of the marks stays at its full size however far out.
    private const float FirmShare = 0.03f;

    // From this distance on marks grow with a power of the distance, and with another they get fewer.
    private const float Nearest = 2800,
        Growth = 0.52f,
        Thinning = 0.72f,
        SeenGrowth = 0.05f;

    // Rivers and roads are drawn wider from afar.
    private const float MarginToCourses = 50,
        MarginToSea = 130;

    private StrewnDrawings _drawings = null!;
    private SceneObject _marks = null!;
    private float _distance;

    protected override void OnCreated()
    {
        _marks = new SceneObject("marks", Owner) { Active = CameraManager.Instance.IsFilterView };
        _drawings = new StrewnDrawings(_marks, -100);
        if (TerrainManager.Instance.MapInfo is { } map)
            AddPieces(map).Forget();
        CameraManager.Instance.OnZoomChanged.Listen(
            Life,
            change =>
            {
                _marks.Active = LODViewResource.IsFilterView(change.Current);
                if (_marks.Active)
                    Scale(change.Distance);
            }
        );
    }

    // One in a frame, long before anybody looks from so far out.
    private async Task AddPieces(MapInfo map)
    {
        // The upper ones first, since later marks cover earlier ones.
        var coast = new Coast(map);
        for (var y = map.MapSize + CapeChunks - 1; y >= -CapeChunks; y -= PieceChunks)
        for (var x = -CapeChunks; x < map.MapSize + CapeChunks; x += PieceChunks)
        {
            AddPiece(map, coast, x, y - PieceChunks + 1, y);
            await Wait.NextFrame(Life.Token);
        }
        _distance = 0;
        Scale(CameraManager.Instance.DistanceFromViewPoint);
    }

    private void AddPiece(MapInfo map, Coast coast, int left, int low, int high)
    {
        // The same strewing for everybody.
        var chance = new Random(left * map.MapSize + low);
        var marks = new List<StrewnDrawings.Mark>();
        for (var y = low; y <= high; y++)
        for (var x = left; x < left + PieceChunks; x++)
        {
            var land = TerrainManager.Instance.GetLand(Math.Clamp(x, 0, map.MapSize - 1), Math.Clamp(y, 0, map.MapSize - 1));
            if (land is not { PlanMarks: { Count: > 0 } drawings })
                continue;
            for (var i = 0; i < land.PlanCount; i++)
            {
                var place = (new Vector2(x, y) + new Vector2(chance.NextSingle(), chance.NextSingle())) * map.ChunkSize;
                if (
                    FieldSprites.Get(drawings[chance.Next(drawings.Count)].Address) is { } sprite
                    && coast.IsLand(place, MarginToSea)
                    && !TerrainManager.Instance.IsBare(place, MarginToCourses)
                    && !TerrainManager.Instance.IsRocky(place, MarginToCourses)
                )
                    marks.Add(new(place, sprite, land.PlanSize, (i + chance.NextSingle()) / land.PlanCount - FirmShare));
            }
        }
        _drawings.Add(marks);
    }

    private void Scale(float distance)
    {
        if (MathF.Abs(distance - _distance) < _distance * SeenGrowth)
            return;
        _distance = distance;
        var far = MathF.Max(distance / Nearest, 1);
        _drawings.Scale(MathF.Pow(far, Growth), MathF.Pow(far, -Thinning));
    }
}
