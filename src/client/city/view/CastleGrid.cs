using System.Numerics;
using Engine;
using R3;

namespace Verdanth;

/// <summary>
/// Marks on the city's ground: the square that a building takes, green or red, and arrows that say that it can be dragged.
/// </summary>
public sealed class CastleGrid : Component
{
    // From the square's edge, in cells.
    private const float ArrowAway = 1.4f;

    // A square that fits lies on the ground; one that does not is seen over what is in its way.
    private const int OnGround = -51,
        OverBuildings = 59;

    private readonly AssetSlot<Sprite> _sprite = new();

    [Required]
    private WorldSprite _footprint = null!;

    /// <summary>Towards +x, -x, +y and -y.</summary>
    [Required]
    private SceneObject _right = null!;

    [Required]
    private SceneObject _left = null!;

    [Required]
    private SceneObject _front = null!;

    [Required]
    private SceneObject _back = null!;

    [Required]
    private SceneObject _arrows = null!;

    /// <summary>The chequer on the ground that is free, while something is in the player's hand.</summary>
    [Required]
    private WorldMesh _freeCells = null!;
    private CityCells? _cells;
    private int _half;

    /// <summary>The player is choosing a place for something.</summary>
    public bool ShowsFreeGround => _freeCells.Owner.Active;

    private Color _empty = Color.Parse("#2fd048"),
        _overlapped = Color.Parse("#e0594f");

    // A building can stay in the player's hand while the camera is far out, but nobody drags it there.
    protected override void OnCreated() =>
        CameraManager.Instance.CurrentLodReactive.Subscribe(Life, level => Owner.Active = LODViewResource.IsVillageView(level));

    public void SetGround(int half, CityCells cells) => (_half, _cells) = (half, cells);

    public void SetGridMarker(GridPosition square, Vector3 position, bool isOverlapped)
    {
        if (!_freeCells.Owner.Active)
            ShowFreeCells();
        _footprint.Sprite = _sprite.Get($"city/footprint-{Math.Clamp(square.Size, 1, 4)}", Life);
        _footprint.Owner.Position = MiddleOf(square, position);
        _footprint.Color = (isOverlapped ? _overlapped : _empty).WithAlpha(_footprint.Alpha);
        _footprint.SortingOrder = isOverlapped ? OverBuildings : OnGround;
        _footprint.Owner.Active = true;
    }

    public void SetArrowMarker(GridPosition square, Vector3 position) => SetArrowMarker(position, square.Size, square.Size);

    /// <summary>Around a piece of ground with its lower corner at a place, that many cells long in x and in y.</summary>
    public void SetArrowMarker(Vector3 corner, int alongX, int alongY)
    {
        _arrows.Position = corner + GridPosition.GridCenterPositionToLocalPosition(alongX / 2f, alongY / 2f);
        _right.LocalPosition = GridPosition.GridCenterPositionToLocalPosition(alongX / 2f + ArrowAway, 0);
        _left.LocalPosition = -_right.LocalPosition;
        _front.LocalPosition = GridPosition.GridCenterPositionToLocalPosition(0, alongY / 2f + ArrowAway);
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
        var (corners, indices, colours) = (new List<Vector3>(), new List<int>(), new List<Color>());
        for (var x = -_half; x < _half; x++)
        for (var y = -_half; y < _half; y++)
        {
            if (StreetPlan.IsGateway(x, y, _half) || _cells?.IsEmpty(new GridPosition(x, y)) == false)
                continue;
            var first = corners.Count;
            indices.AddRange([first, first + 1, first + 2, first, first + 2, first + 3]);
            foreach (var (right, up) in (ReadOnlySpan<(int, int)>)[(0, 0), (1, 0), (1, 1), (0, 1)])
            {
                corners.Add(GridPosition.GridPositionToLocalPosition(x + right, y + up));
                colours.Add(Color.White.WithAlpha((x + y) % 2 == 0 ? 1 : 0.4f));
            }
        }
        _freeCells.Set([.. corners], [.. indices], colors: [.. colours]);
        _freeCells.Owner.Active = true;
    }

    private static Vector3 MiddleOf(GridPosition square, Vector3 position) =>
        position + new Vector3(0, GridPosition.HeightCriterion * square.Size, 0);
}
