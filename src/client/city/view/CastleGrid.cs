using System.Numerics;
using DataCenter;
using R3;

namespace Verdanth;

/// <summary>
/// Marks on the city's ground: the square that a building takes, green or red, and arrows that say that it can be dragged.
/// </summary>
public sealed class CastleGrid : Component
{
    // Cells from the edge of the marked square to the arrows around it.
    private const float ArrowDistance = 1.4f;

    // Cells from the edge of the marked square inwards to its rim.
    private const float RimInset = 0.04f;

    // Width of the marked square's rim, in cells.
    private const float RimWidth = 0.06f;

    // Sorting orders of the marked square: it lies on the ground where the object fits, and above whatever is in the object's way.
    private const int FittingOrder = -51;
    private const int OverlappingOrder = 59;

    private static readonly Color Fill = Color.White.WithAlpha(0.7f);

    // The coloured square below the object that the player places or drags.
    [Required]
    private WorldMesh _footprint;

    // Arrow towards larger x.
    [Required]
    private SceneObject _right;

    // Arrow towards smaller x.
    [Required]
    private SceneObject _left;

    // Arrow towards larger y.
    [Required]
    private SceneObject _front;

    // Arrow towards smaller y.
    [Required]
    private SceneObject _back;

    [Required]
    private SceneObject _arrows;

    // A checkerboard over all free cells, shown while the player places or drags something.
    [Required]
    private WorldMesh _freeCells;
    private CityCells? _cells;
    private int _half;
    private (int AlongX, int AlongY) _marked;

    /// <summary>Whether the player is choosing a place for something, so that free ground is marked.</summary>
    public bool ShowsFreeGround => _freeCells.Owner.Active;

    private Color _empty = Color.Parse("#2fd048"),
        _overlapped = Color.Parse("#e0594f");

    // Hides the marks of a selected building while the camera is too far away to drag it.
    protected override void OnCreated() =>
        CameraManager.Instance.CurrentLodReactive.Subscribe(Life, level => Owner.Active = LODViewResource.IsVillageView(level));

    public void SetGround(int half, CityCells cells) => (_half, _cells) = (half, cells);

    public void SetGridMarker(GridPosition square, Vector3 position, bool isOverlapped) =>
        SetGridMarker(position, square.Size, square.Size, isOverlapped);

    /// <summary>
    /// Marks a piece of ground. `corner` is the position of its lower corner; `alongX` and `alongY` are its length in cells.
    /// </summary>
    public void SetGridMarker(Vector3 corner, int alongX, int alongY, bool isOverlapped)
    {
        if (!_freeCells.Owner.Active)
            ShowFreeCells();
        if (_marked != (alongX, alongY))
            DrawFootprint(alongX, alongY);
        _footprint.Owner.Position = corner;
        _footprint.Color = isOverlapped ? _overlapped : _empty;
        _footprint.SortingOrder = isOverlapped ? OverlappingOrder : FittingOrder;
        _footprint.Owner.Active = true;
    }

    public void SetArrowMarker(GridPosition square, Vector3 position) => SetArrowMarker(position, square.Size, square.Size);

    /// <summary>
    /// Puts arrows around a piece of ground. `corner` is the position of its lower corner; `alongX` and `alongY` are its length in cells.
    /// </summary>
    public void SetArrowMarker(Vector3 corner, int alongX, int alongY)
    {
        _arrows.Position = corner + GridPosition.GridCenterPositionToLocalPosition(alongX / 2f, alongY / 2f);
        _right.LocalPosition = GridPosition.GridCenterPositionToLocalPosition(alongX / 2f + ArrowDistance, 0);
        _left.LocalPosition = -_right.LocalPosition;
        _front.LocalPosition = GridPosition.GridCenterPositionToLocalPosition(0, alongY / 2f + ArrowDistance);
        _back.LocalPosition = -_front.LocalPosition;
        _arrows.Active = true;
    }

    public void HideGridMarker() => _footprint.Owner.Active = _freeCells.Owner.Active = false;

    public void Hide()
    {
        HideGridMarker();
        _arrows.Active = false;
    }

    private void ShowFreeCells()
    {
        var free = new ColouredCells();
        for (var x = -_half; x < _half; x++)
        for (var y = -_half; y < _half; y++)
        {
            if (_cells?.IsEmpty(new GridPosition(x, y)) == false || CityGround.IsInGateway(_half, x, y, 1))
                continue;
            free.Add(x, y, 1, 1, Color.White.WithAlpha((x + y) % 2 == 0 ? 1 : 0.4f));
        }
        free.DrawAs(_freeCells);
        _freeCells.Owner.LocalPosition = GridPosition.GridPositionToLocalPosition(0, 0);
        _freeCells.Owner.Active = true;
    }

    // Draws a rim, and a more transparent fill within it.
    private void DrawFootprint(int alongX, int alongY)
    {
        _marked = (alongX, alongY);
        var (width, depth) = (alongX - 2 * RimInset, alongY - 2 * RimInset);
        var mark = new ColouredCells();
        mark.Add(RimInset, RimInset, width, RimWidth, Color.White);
        mark.Add(RimInset, RimInset + depth - RimWidth, width, RimWidth, Color.White);
        mark.Add(RimInset, RimInset + RimWidth, RimWidth, depth - 2 * RimWidth, Color.White);
        mark.Add(RimInset + width - RimWidth, RimInset + RimWidth, RimWidth, depth - 2 * RimWidth, Color.White);
        mark.Add(RimInset + RimWidth, RimInset + RimWidth, width - 2 * RimWidth, depth - 2 * RimWidth, Fill);
        mark.DrawAs(_footprint);
    }

    /// <summary>
    /// Collects rectangles of one colour each, and draws them as one mesh. The rectangles' positions are relative to the mesh, in cells.
    /// </summary>
    private sealed class ColouredCells
    {
        private readonly List<Vector3> _corners = [];
        private readonly List<int> _indices = [];
        private readonly List<Color> _colours = [];

        public void Add(float x, float y, float alongX, float alongY, Color colour)
        {
            var first = _corners.Count;
            _indices.AddRange(first, first + 1, first + 2, first, first + 2, first + 3);
            foreach (var (right, up) in (ReadOnlySpan<(float, float)>)[(0, 0), (alongX, 0), (alongX, alongY), (0, alongY)])
            {
                _corners.Add(GridPosition.GridCenterPositionToLocalPosition(x + right, y + up));
                _colours.Add(colour);
            }
        }

        public void DrawAs(WorldMesh mesh) => mesh.Set([.. _corners], [.. _indices], colors: [.. _colours]);
    }
}
