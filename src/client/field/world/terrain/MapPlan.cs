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

    // From this distance on marks grow with a power of the distance, and with another they get fewer.
    private const float Nearest = 2800,
        Growth = 0.6f,
        Thinning = 0.95f,
        SeenGrowth = 0.05f;

    // Rivers and roads are drawn wider from afar.
    private const float MarginToCourses = 26;

    private readonly List<Piece> _pieces = [];
    private SceneObject _marks = null!;
    private float _distance;

    private readonly record struct Mark(Vector2 Place, Sprite Sprite, float Size, float Rank);

    private sealed record Piece(WorldMesh Mesh, List<Mark> Marks, Vector3[] Corners);

    protected override void OnCreated()
    {
        _marks = new SceneObject("marks", Owner) { Active = CameraManager.Instance.IsFilterView };
        if (TerrainManager.Instance.MapInfo is { } map)
            AddPieces(map).Forget();
        CameraManager.Instance.OnZoomChanged.Listen(
            Life,
            change =>
            {
                if (_marks.Active = LODViewResource.IsFilterView(change.Current))
                    Scale(change.Distance);
            }
        );
    }

    // One in a frame, long before anybody looks from so far out.
    private async Task AddPieces(MapInfo map)
    {
        // The upper ones first, since later marks cover earlier ones.
        for (var y = map.MapSize - 1; y >= 0; y -= PieceChunks)
        for (var x = 0; x < map.MapSize; x += PieceChunks)
        {
            AddPiece(map, x, Math.Max(y - PieceChunks + 1, 0), y);
            await Wait.NextFrame(Life.Token);
        }
        _distance = 0;
        Scale(CameraManager.Instance.DistanceFromViewPoint);
    }

    private void AddPiece(MapInfo map, int left, int low, int high)
    {
        // The same strewing for everybody.
        var chance = new Random(left * map.MapSize + low);
        var marks = new List<Mark>();
        for (var y = low; y <= high; y++)
        for (var x = left; x < Math.Min(left + PieceChunks, map.MapSize); x++)
        {
            if (TerrainManager.Instance.GetLand(x, y) is not { PlanMarks: { Count: > 0 } drawings } land)
                continue;
            for (var i = 0; i < land.PlanCount; i++)
            {
                var place = (new Vector2(x, y) + new Vector2(chance.NextSingle(), chance.NextSingle())) * map.ChunkSize;
                if (
                    FieldSprites.Get(drawings[chance.Next(drawings.Count)].Address) is { } sprite
                    && !TerrainManager.Instance.IsBare(place, MarginToCourses)
                )
                    marks.Add(new Mark(place, sprite, land.PlanSize / WorldSprite.PointsToUnit, i / (float)land.PlanCount));
            }
        }
        // The lower ones cover the upper ones.
        marks.Sort(static (a, b) => b.Place.Y.CompareTo(a.Place.Y));
        foreach (var page in marks.GroupBy(static mark => mark.Sprite.Texture))
        {
            var mesh = SceneObject.Detached("marks").Add(new WorldMesh { Texture = page.Key, SortingOrder = -100 });
            var piece = new Piece(mesh, [.. page], new Vector3[page.Count() * 4]);
            var indices = new List<int>();
            var uvs = new List<Vector2>();
            foreach (var mark in piece.Marks)
            {
                var first = uvs.Count;
                indices.AddRange([first, first + 1, first + 2, first, first + 2, first + 3]);
                var (pixels, size) = (mark.Sprite.Pixels, new Vector2(page.Key.Width, page.Key.Height));
                var (upper, lower) = (pixels.Min / size, pixels.Max / size);
                uvs.AddRange([new Vector2(upper.X, lower.Y), upper, new Vector2(lower.X, upper.Y), lower]);
            }
            mesh.Set(piece.Corners, [.. indices], [.. uvs]);
            mesh.Owner.Place(_marks);
            _pieces.Add(piece);
        }
    }

    private void Scale(float distance)
    {
        if (MathF.Abs(distance - _distance) < _distance * SeenGrowth)
            return;
        _distance = distance;
        var far = MathF.Max(distance / Nearest, 1);
        var growth = MathF.Pow(far, Growth);
        var left = MathF.Pow(far, -Thinning);
        foreach (var piece in _pieces)
        {
            for (var i = 0; i < piece.Marks.Count; i++)
            {
                var (place, sprite, size, rank) = piece.Marks[i];
                // The next ones to go shrink away.
                var scale = size * growth * Math.Clamp((left - rank) / 0.1f, 0, 1);
                var low = place + (sprite.Drawn.Min - sprite.Pivot * sprite.Size) * scale - MathUtil.SwizzleXY(Owner.Position);
                var high = low + sprite.Drawn.Size * scale;
                var corners = piece.Corners.AsSpan(i * 4, 4);
                (corners[0], corners[1], corners[2], corners[3]) = (
                    new Vector3(low, 0),
                    new Vector3(low.X, high.Y, 0),
                    new Vector3(high, 0),
                    new Vector3(high.X, low.Y, 0)
                );
            }
            piece.Mesh.Move(piece.Corners);
        }
    }
}
