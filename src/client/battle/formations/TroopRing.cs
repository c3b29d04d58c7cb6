using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>
/// A thin line on the ground closely around a troop's figures, in the colour of its side. It is as long as their column and turns with it, or is
/// round as their camp. It keeps its breadth on the screen.
/// </summary>
public sealed class TroopRing : Component
{
    private const int Corners = 48;

    // In pixels of a screen 720 high.
    private const float UsualWidth = 2.5f;
    private const float OwnWidth = 3.2f;
    private const float SelectedWidth = 5;

    /// <summary>Of the rings around all that is selected.</summary>
    public static readonly Color SelectedColor = Color.Parse("#ffe050");

    // Of the way to where it should be, in a second. It turns as fast as a column does.
    private const float Haste = 5;
    private const float TurnHaste = 2.5f;

    // Once it lies as it should, in units of the formation, it looks only so often whether they turn or change their ranks.
    private const float Settled = 0.01f;
    private const float SecondsBetweenLooks = 0.1f;

    /// <summary>Units of the formation that it keeps from those whom it surrounds.</summary>
    public const float Room = 0.6f;

    // Units of the formation by which it is wider for who is not in his place yet.
    private const float MostLate = 2;

    // Feet are on the ground, and the men drawn above them: it has both in its middle.
    private const float Rise = 1.2f;

    // Its corners around a middle of 0, when it is as broad as long.
    private static readonly Vector2[] Column = new Vector2[Corners];
    private static readonly Vector2[] Round = new Vector2[Corners];

    private readonly Vector2[] _shown = new Vector2[Corners];
    private readonly Vector3[] _points = new Vector3[Corners];

    private float _untilLook,
        _missing;

    // They come out of a crowd, and it grows with them.
    private bool _spreads;

    // Where the column looks on ground that does not lie at a slant.
    private Vector2 _ahead = Vector2.UnitY;

    [Required]
    private WorldLine _line = null!;

    static TroopRing()
    {
        for (var i = 0; i < Corners; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / Corners);
            Round[i] = new Vector2(cos, sin);
            Column[i] = Round[i] / MathF.Cbrt(CubeOf(Round[i]));
        }
    }

    /// <summary>The player's own.</summary>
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

    /// <summary>Lies around them at once: around their places, or around where they are until all have fallen in.</summary>
    public void CloseIn(TroopAppearance troop, bool spreads)
    {
        _spreads = spreads;
        _ahead = AheadOf(troop);
        _untilLook = 0;
        KeepWidth();
        Lay(troop, 1);
    }

    /// <summary>They have turned, or their ranks have changed: it goes along.</summary>
    public void Follow(TroopAppearance troop, float seconds)
    {
        KeepWidth();
        _untilLook -= seconds;
        if (_untilLook > 0)
            return;
        // It looks the same from both ends.
        var ahead = AheadOf(troop);
        if (Vector2.Dot(ahead, _ahead) < 0)
            ahead = -ahead;
        _ahead = Geometry.Direction(Vector2.Lerp(_ahead, ahead, MathF.Min(1, TurnHaste * seconds)));
        Lay(troop, MathF.Min(1, Haste * seconds));
        _untilLook = _missing < Settled ? SecondsBetweenLooks : 0;
    }

    // Who come out of a gate walk beside their places yet: it lies along them.
    private Vector2 AheadOf(TroopAppearance troop)
    {
        var ahead = Geometry.Direction(TroopAppearance.Turned(Vector2.UnitY, troop.Direction) / Ground);
        if (!_spreads)
            return ahead;
        var men = troop.AllTroopers;
        var (count, middle) = (0, Vector2.Zero);
        for (var i = 0; i < men.Count; i++)
            if (IsThere(men[i], i))
                (count, middle) = (count + 1, middle + PlaceOf(men[i]));
        middle /= Math.Max(count, 1);
        // Squares of how far they are from there, and twice their products: the longest line through them lies at half of that angle.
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

    private static Vector2 Ground => new(1, TroopAppearance.RanksFlatness);

    // 1 on its line, when its ends are 1 away from its middle: something between an ellipse, which has squares here, and a rectangle.
    private static float CubeOf(Vector2 place)
    {
        var cube = Vector2.Abs(place * place * place);
        return cube.X + cube.Y;
    }

    private void Lay(TroopAppearance troop, float part)
    {
        _missing = 0;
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
        // By their numbers: going through the list itself would make garbage in every frame.
        var men = troop.AllTroopers;
        var isAnyLate = false;
        for (var i = 0; i < men.Count; i++)
            isAnyLate |= LateOf(men[i]).Length() > MostLate;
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
        // Its corners are round: who stands there pushes it out.
        var farthest = 1f;
        for (var i = 0; i < men.Count; i++)
            if (IsThere(men[i], i))
                farthest = MathF.Max(farthest, CubeOf((SlotOf(men[i]) - middle) / half));
        half = half * MathF.Cbrt(farthest) + new Vector2(Room);
        for (var i = 0; i < Corners; i++)
            Move(i, Turned(middle + Column[i] * half) * Ground + new Vector2(0, Rise), part);
    }

    // Some are still in the gate when who leads has come out of it.
    private static bool IsThere(Trooper trooper, int place) => place == 0 || trooper.IsSeen;

    private Vector2 Turned(Vector2 slot) => slot.X * new Vector2(_ahead.Y, -_ahead.X) + slot.Y * _ahead;

    private void Move(int corner, Vector2 wanted, float part)
    {
        _shown[corner] = Vector2.Lerp(_shown[corner], wanted, part);
        _missing = MathF.Max(_missing, Vector2.Distance(_shown[corner], wanted));
    }

    // To the right and ahead.
    private Vector2 SlotOf(Trooper trooper)
    {
        var place = PlaceOf(trooper);
        return new Vector2(Vector2.Dot(place, new Vector2(_ahead.Y, -_ahead.X)), Vector2.Dot(place, _ahead));
    }

    // Who has a long way to his place is not waited for, unless all have.
    private Vector2 PlaceOf(Trooper trooper)
    {
        var late = LateOf(trooper);
        if (!_spreads)
            late *= MathF.Min(1, MostLate / MathF.Max(late.Length(), Geometry.SamePoint));
        return (trooper.Goal + trooper.March.InFile + late) / Ground;
    }

    // From his place to where he is. Who keeps his place may sway there.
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
                : IsStrong ? OwnWidth
                : UsualWidth
            ) * SpatialUIManager.UnitsToPixel;
}
