using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>
/// A thin line on the ground around a troop's figures, in the colour of its side. It lies along their column or around their camp, and follows when
/// they turn. It keeps its breadth on the screen.
/// </summary>
public sealed class TroopRing : Component
{
    private const int Corners = 48;

    // From 2, an ellipse, up to a rectangle.
    private const float Squareness = 3;

    // In pixels of a screen 720 high.
    private const float UsualWidth = 2.5f,
        OwnWidth = 3.2f;

    // Of the way to where it should be, in a second.
    private const float Haste = 4;

    // A troop comes out of a gate in so large a crowd.
    private const float Throng = 0.25f;

    /// <summary>Units of the formation that it keeps from those whom it surrounds.</summary>
    public const float Room = 0.6f;

    // Feet are on the ground, and the men drawn above them: it has both in its middle.
    private const float Rise = 1.2f;

    private readonly Vector2[] _wanted = new Vector2[Corners],
        _shown = new Vector2[Corners];
    private readonly Vector3[] _points = new Vector3[Corners];

    [Required]
    private WorldLine _line = null!;

    /// <summary>The player's own.</summary>
    public bool IsStrong { get; set; }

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

    /// <summary>Of a place in a ring whose middle is 0 and whose ends are 1 away: 1 on its line.</summary>
    public static float Measure(Vector2 place) =>
        MathF.Pow(MathF.Pow(MathF.Abs(place.X), Squareness) + MathF.Pow(MathF.Abs(place.Y), Squareness), 1 / Squareness);

    /// <summary>Along a column that looks this way: its middle, and half its width and length, as slots count.</summary>
    public void Lay(Vector2 middle, Vector2 half, int degrees)
    {
        for (var i = 0; i < Corners; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / Corners);
            var corner = new Vector2(cos, sin) / Measure(new Vector2(cos, sin));
            var place = TroopAppearance.PlaceOf(middle + corner * (half + new Vector2(Room)), degrees, fights: false);
            _wanted[i] = place + new Vector2(0, Rise);
        }
    }

    /// <summary>Around a round ground.</summary>
    public void LayRound(Vector2 middle, float radius)
    {
        for (var i = 0; i < Corners; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / Corners);
            _wanted[i] = middle + new Vector2(cos, sin * TroopAppearance.Flatness) * radius;
        }
    }

    /// <summary>Lies where it should be at once.</summary>
    public void CloseIn()
    {
        _wanted.CopyTo(_shown, 0);
        Draw();
    }

    /// <summary>Grows from a throng in the troop's middle.</summary>
    public void Spread()
    {
        for (var i = 0; i < Corners; i++)
            _shown[i] = _wanted[i] * Throng;
    }

    /// <summary>The ground in it, when it looks there and comes that much farther.</summary>
    public Glade FindGlade(Vector2 ahead, Vector2 farther)
    {
        var right = new Vector2(ahead.Y, -ahead.X);
        var (low, high) = (new Vector2(float.PositiveInfinity), new Vector2(float.NegativeInfinity));
        foreach (var point in _shown)
        {
            var place = new Vector2(Vector2.Dot(point, right), Vector2.Dot(point, ahead));
            (low, high) = (Vector2.Min(low, place), Vector2.Max(high, place));
        }
        var (middle, half, size) = ((low + high) / 2, (high - low) / 2, Owner.Scale.X);
        var rim = MathF.Min(half.X, half.Y);
        var centre = MathUtil.SwizzleXY(Owner.Position) + (right * middle.X + ahead * middle.Y) * size + farther;
        return new Glade(centre, ahead, (half.X - rim) * size, (half.Y - rim) * size, rim * size) { IsBare = true };
    }

    protected override void OnFrame()
    {
        var part = MathF.Min(1, Haste * (float)GameClock.Delta);
        for (var i = 0; i < Corners; i++)
            _shown[i] = Vector2.Lerp(_shown[i], _wanted[i], part);
        Draw();
    }

    private void Draw()
    {
        for (var i = 0; i < Corners; i++)
            _points[i] = new Vector3(_shown[i], 0);
        _line.SetPoints(_points);
        _line.Width = (IsStrong ? OwnWidth : UsualWidth) * SpatialUIManager.UnitsToPixel;
    }
}
