using System.Numerics;

namespace Verdanth;

/// <summary>
/// Draws a thin line on the ground around a troop's figures, in the colour of its side. It is as long as their column and turns with it, or
/// is round like their camp. Its width on the screen is the same at every distance of the camera. Lengths are in formation units.
/// </summary>
public sealed class TroopRing : Component
{
    private const int Corners = 48;

    // The line's width, in pixels of a screen that is 720 high.
    private const float UsualWidth = 2.5f;
    private const float OwnTroopWidth = 3.2f;
    private const float SelectedWidth = 5;

    /// <summary>The colour of the ring around anything that is selected.</summary>
    public static readonly Color SelectedColor = Color.Parse("#ffe050");

    // How fast the ring follows the figures. Its speed per second is the remaining distance or angle times this factor.
    private const float MoveRate = 5;
    private const float TurnRate = 2.5f;

    // Once every corner of the ring is this close to where it should be, the ring checks the figures' positions less often.
    private const float SettledDistance = 0.01f;

    private const float SecondsBetweenLooks = 0.1f;

    /// <summary>The room between the ring and the figures.</summary>
    public const float Room = 0.6f;

    // A figure may still be on its way to its slot. The ring then reaches out to it, but no farther than this from the slot.
    private const float MaxLateness = 2;

    // How far the ring is moved up the map, since figures are drawn above their feet.
    private const float Rise = 1.2f;

    // The corners of two rings, one around a column and one around a camp. Both reach from -1 to 1 in each direction. They are enlarged to
    // the troop's size when they are drawn.
    private static readonly Vector2[] Column = new Vector2[Corners];
    private static readonly Vector2[] Round = new Vector2[Corners];

    private readonly Vector2[] _shown = new Vector2[Corners];
    private readonly Vector3[] _points = new Vector3[Corners];

    // Seconds until the ring checks the figures' positions again, and the largest distance from one of its corners to where that corner
    // should be.
    private float _secondsUntilLook,
        _farthestMove;

    // True while the figures come out of a gate or a crowd: the ring lies around the figures themselves, not around their slots.
    private bool _spreads;

    // The direction of the column, as if the map were seen from straight above.
    private Vector2 _ahead = Vector2.UnitY;

    [Required]
    private WorldLine _line;

    static TroopRing()
    {
        for (var i = 0; i < Corners; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / Corners);
            Round[i] = new Vector2(cos, sin);
            Column[i] = Round[i] / MathF.Cbrt(CubeOf(Round[i]));
        }
    }

    /// <summary>True for the player's own troop, whose line is thicker.</summary>
    public bool IsStrong { get; set; }

    public bool IsSelected { get; set; }

    public Color Color
    {
        get => _line.StartColor;
        set => _line.Color = value;
    }

    public float Alpha
    {
        get => Color.A;
        set => Color = Color.WithAlpha(value);
    }

    /// <summary>
    /// Lays the ring around the troop at once. With `spreads`, it lies around the figures themselves until all have reached their slots.
    /// </summary>
    public void CloseIn(TroopAppearance troop, bool spreads)
    {
        _spreads = spreads;
        _ahead = AheadOf(troop);
        _secondsUntilLook = 0;
        KeepWidth();
        Lay(troop, 1);
    }

    /// <summary>Moves the ring after the figures, which may have turned or changed their ranks.</summary>
    public void Follow(TroopAppearance troop, float seconds)
    {
        KeepWidth();
        _secondsUntilLook -= seconds;
        if (_secondsUntilLook > 0)
            return;
        // The ring looks the same after half a turn, so it never has to turn by more than 90 degrees.
        var ahead = AheadOf(troop);
        if (Vector2.Dot(ahead, _ahead) < 0)
            ahead = -ahead;
        _ahead = Geometry.Direction(Vector2.Lerp(_ahead, ahead, MathF.Min(1, TurnRate * seconds)));
        Lay(troop, MathF.Min(1, MoveRate * seconds));
        _secondsUntilLook = _farthestMove < SettledDistance ? SecondsBetweenLooks : 0;
    }

    // Returns the direction of the ring. It is the troop's, but while figures still come out of a gate, it is the direction in which they
    // are spread the most.
    private Vector2 AheadOf(TroopAppearance troop)
    {
        var ahead = Geometry.Direction(TroopAppearance.Turned(Vector2.UnitY, troop.Direction) / GroundScale);
        if (!_spreads)
            return ahead;
        var men = troop.AllTroopers;
        var (count, middle) = (0, Vector2.Zero);
        for (var i = 0; i < men.Count; i++)
            if (IsThere(men[i], i))
                (count, middle) = (count + 1, middle + PlaceOf(men[i]));
        middle /= Math.Max(count, 1);
        // Finds the direction in which the figures are spread the most (their principal axis). The angle of the vector (squares, products)
        // is twice the angle of this direction.
        var (squares, products) = (0f, 0f);
        for (var i = 0; i < men.Count; i++)
        {
            var away = IsThere(men[i], i) ? PlaceOf(men[i]) - middle : Vector2.Zero;
            (squares, products) = (squares + away.X * away.X - away.Y * away.Y, products + 2 * away.X * away.Y);
        }
        if (squares == 0 && products == 0)
            return ahead;
        var (sin, cos) = MathF.SinCos(MathF.Atan2(products, squares) / 2);
        return new Vector2(cos, sin);
    }

    private static Vector2 GroundScale => new(1, TroopAppearance.RanksFlatness);

    // Tells whether a point is inside the ring around a column, when this ring reaches from -1 to 1 in each direction. Returns 1 for a
    // point on the ring, less inside and more outside. The ring's shape is between an ellipse and a rectangle.
    private static float CubeOf(Vector2 place)
    {
        var cube = Vector2.Abs(place * place * place);
        return cube.X + cube.Y;
    }

    private void Lay(TroopAppearance troop, float part)
    {
        _farthestMove = 0;
        if (troop.CampGround is { } camp)
            for (var i = 0; i < Corners; i++)
                Move(i, camp.Middle + Turned(Round[i]) * camp.Radius * new Vector2(1, TroopAppearance.Flatness), part);
        else if (troop.AllTroopers.Count > 0)
            LayAlong(troop, part);
        Draw();
    }

    private void LayAlong(TroopAppearance troop, float part)
    {
        var (low, high) = (new Vector2(float.PositiveInfinity), new Vector2(float.NegativeInfinity));
        // A `foreach` over this list would allocate memory in every frame.
        var men = troop.AllTroopers;
        var isAnyLate = false;
        for (var i = 0; i < men.Count; i++)
            isAnyLate |= LateOf(men[i]).Length() > MaxLateness;
        _spreads &= isAnyLate;
        for (var i = 0; i < men.Count; i++)
        {
            var trooper = men[i];
            if (!IsThere(trooper, i))
                continue;
            var (slot, breadth) = (SlotOf(trooper), new Vector2(troop.BreadthOf(trooper) / 2));
            (low, high) = (Vector2.Min(low, slot - breadth), Vector2.Max(high, slot + breadth));
        }
        var (middle, half) = ((low + high) / 2, (high - low) / 2);
        // The ring has round corners, so it must grow when figures stand in the corners of the troop's rectangle.
        var farthest = 1f;
        for (var i = 0; i < men.Count; i++)
            if (IsThere(men[i], i))
                farthest = MathF.Max(farthest, CubeOf((SlotOf(men[i]) - middle) / half));
        half = half * MathF.Cbrt(farthest) + new Vector2(Room);
        for (var i = 0; i < Corners; i++)
            Move(i, Turned(middle + Column[i] * half) * GroundScale + new Vector2(0, Rise), part);
    }

    // Whether the ring surrounds this figure. It always surrounds the leader, who is the first figure. Others may still be in the gate,
    // unseen.
    private static bool IsThere(Trooper trooper, int place) => place == 0 || trooper.IsSeen;

    private Vector2 Turned(Vector2 slot) => slot.X * new Vector2(_ahead.Y, -_ahead.X) + slot.Y * _ahead;

    private void Move(int corner, Vector2 wanted, float part)
    {
        _shown[corner] = Vector2.Lerp(_shown[corner], wanted, part);
        _farthestMove = MathF.Max(_farthestMove, Vector2.Distance(_shown[corner], wanted));
    }

    // Returns the figure's position: y in the ring's direction (`_ahead`), x to the right of it.
    private Vector2 SlotOf(Trooper trooper)
    {
        var place = PlaceOf(trooper);
        return new Vector2(Vector2.Dot(place, new Vector2(_ahead.Y, -_ahead.X)), Vector2.Dot(place, _ahead));
    }

    // Returns the figure's position, as if the map were seen from straight above. A figure farther than `MaxLateness` from its slot counts
    // as if it were only that far away, unless the whole troop still comes out of a gate or a crowd.
    private Vector2 PlaceOf(Trooper trooper)
    {
        var late = LateOf(trooper);
        if (!_spreads)
            late *= MathF.Min(1, MaxLateness / MathF.Max(late.Length(), Geometry.SamePoint));
        return (trooper.Goal + trooper.March.InFile + late) / GroundScale;
    }

    // Returns the way from the figure's slot to the figure. It is zero once the figure has come there, though it may sway.
    private static Vector2 LateOf(Trooper trooper) =>
        trooper.IsUnderWay ? MathUtil.SwizzleXY(trooper.Owner.LocalPosition) - trooper.Goal - trooper.March.InFile : Vector2.Zero;

    private void Draw()
    {
        for (var i = 0; i < Corners; i++)
            _points[i] = new Vector3(_shown[i], 0);
        _line.SetPoints(_points);
    }

    private void KeepWidth() =>
        _line.Width =
            (
                IsSelected ? SelectedWidth
                : IsStrong ? OwnTroopWidth
                : UsualWidth
            ) * SpatialUIManager.UnitsToPixel;
}
