using System.Numerics;
using SkiaSharp;

namespace Cook.Sprites.Iso;

/// <summary>
/// A figure made of balls, limbs and sheets, which can be seen from any side. Its own places are (right, forward, up) in units. `facing` is
/// the direction in which it looks, in eighths of a turn from straight up the map.
/// </summary>
public sealed class Model(float facing)
{
    // The sine of the angle at which the viewer looks down on the map.
    private const float ViewSine = 0.5f;

    // The cosine of the angle at which the viewer looks down on the map.
    private const float ViewCosine = 0.8660254f;

    private readonly List<Surface> _surfaces = [];
    private readonly List<string> _pieces = [];
    private int _part;
    private float _shade = ModelPainter.Dark;

    /// <summary>Moves and turns everything that is added from now on, such as onto a saddle or a neck.</summary>
    public Matrix4x4 Frame { get; set; } = Matrix4x4.Identity;
    public float Size { get; init; } = 1;

    /// <summary>The width of the line around the figure, as a factor of the usual one.</summary>
    public float Bold { get; init; } = 1;

    /// <summary>The pixels per unit in the finished picture; 0 for the usual number.</summary>
    public float Points { get; init; }

    /// <summary>
    /// The only piece to draw, for a figure that the game puts together from pieces. What earlier pieces hide of it is left out. Empty to
    /// draw the whole figure.
    /// </summary>
    public string Piece { get; init; } = "";

    /// <summary>Begins a new piece: everything added from now on belongs to it, and lies over the pieces before it.</summary>
    public void Begin(string piece) => _pieces.Add(piece);

    /// <summary>
    /// Begins a new part: everything added from now on merges into one shape, with one line around it. `shade` is how much of its colour is
    /// left on its shaded side.
    /// </summary>
    public void Part(float shade = ModelPainter.Dark)
    {
        _part++;
        _shade = shade;
    }

    private Vector3 Turn(Vector3 way)
    {
        // With `facing` 0 the figure looks up the map. Each step turns it an eighth to the right.
        var (sin, cos) = MathF.SinCos(facing * MathF.PI / 4);
        var (x, y) = (way.Y * sin + way.X * cos, way.Y * cos - way.X * sin);
        return new Vector3(x, y * ViewSine + way.Z * ViewCosine, y * ViewCosine - way.Z * ViewSine) * Size;
    }

    private Vector3 Show(Vector3 place) => Turn(Vector3.Transform(place, Frame));

    private Vector3 Along(Vector3 way) => Turn(Vector3.TransformNormal(way, Frame));

    /// <summary>The directions in the model that lead to the right and down in the picture.</summary>
    public (Vector3 Across, Vector3 Down) Broadside
    {
        get
        {
            var (sin, cos) = MathF.SinCos(facing * MathF.PI / 4);
            return (new Vector3(cos, sin, 0), new Vector3(0, 0, -1));
        }
    }

    /// <summary>True when the figure is seen from behind.</summary>
    public bool IsAway => facing < 1.5f;

    /// <summary>
    /// How far a head turns to the right, in radians. This shows more of its face, or a cheek when it is seen from behind.
    /// </summary>
    public float Glance =>
        facing switch
        {
            >= 4 => 0,
            < 1.5f => 0.72f,
            < 2.5f => 0.92f,
            _ => 0.32f,
        };

    public void Limb(Vector3 from, Vector3 to, float first, float last, SKColor colour) => Limb(from, to, first, last, _ => colour);

    /// <summary>Adds a limb with a radius at each end. `colour` gets a place whose Y runs from 0 to 1 along the limb.</summary>
    public void Limb(Vector3 from, Vector3 to, float first, float last, Func<Vector3, SKColor> colour) =>
        _surfaces.Add(
            new Taper(Show(from), Show(to), first * Size, last * Size)
            {
                Part = _part,
                Piece = _pieces.Count,
                Shade = _shade,
                Colour = colour,
            }
        );

    public void Limb(Vector3 from, Vector3 to, float radius, SKColor colour) => Limb(from, to, radius, radius, colour);

    /// <summary>Adds a limb that runs through several places.</summary>
    public void Rope(SKColor colour, params (Vector3 At, float Radius)[] knots)
    {
        for (var i = 1; i < knots.Length; i++)
            Limb(knots[i - 1].At, knots[i].At, knots[i - 1].Radius, knots[i].Radius, colour);
    }

    public void Ball(Vector3 at, float radius, SKColor colour) => Egg(at, new Vector3(radius), colour);

    public void Egg(Vector3 at, Vector3 radii, SKColor colour, Vector4? cut = null) => Egg(at, radii, _ => colour, cut);

    /// <summary>
    /// Adds an ellipsoid. What lies beyond the plane `cut` is missing. Both `cut` and `colour` measure places from the middle, in half
    /// axes.
    /// </summary>
    public void Egg(Vector3 at, Vector3 radii, Func<Vector3, SKColor> colour, Vector4? cut = null) =>
        _surfaces.Add(
            new Egg(Show(at), Along(new Vector3(radii.X, 0, 0)), Along(new Vector3(0, radii.Y, 0)), Along(new Vector3(0, 0, radii.Z)), cut)
            {
                Part = _part,
                Piece = _pieces.Count,
                Shade = _shade,
                Colour = colour,
            }
        );

    /// <summary>
    /// Adds a sheet, such as a cloth, through the points in `rows`. `colour` gets a place whose X runs from 0 to 1 across the sheet, and Y
    /// from the first row to the last.
    /// </summary>
    public void Sheet(Vector3[][] rows, Func<Vector3, SKColor> colour)
    {
        var (high, wide) = (rows.Length, rows[0].Length);
        var corners = new (Vector3 At, Vector3 Normal, Vector3 Own)[high, wide];
        for (var y = 0; y < high; y++)
        for (var x = 0; x < wide; x++)
        {
            var across = Show(rows[y][Math.Min(x + 1, wide - 1)]) - Show(rows[y][Math.Max(x - 1, 0)]);
            var down = Show(rows[Math.Min(y + 1, high - 1)][x]) - Show(rows[Math.Max(y - 1, 0)][x]);
            var normal = Vector3.Cross(across, down);
            normal = normal.LengthSquared() < 1e-8f ? -Vector3.UnitZ : Vector3.Normalize(normal);
            corners[y, x] = (Show(rows[y][x]), normal, new Vector3(x / (wide - 1f), y / (high - 1f), 0));
        }
        for (var y = 1; y < high; y++)
        for (var x = 1; x < wide; x++)
        {
            _surfaces.Add(
                new Facet(corners[y - 1, x - 1], corners[y - 1, x], corners[y, x])
                {
                    Part = _part,
                    Piece = _pieces.Count,
                    Shade = _shade,
                    Colour = colour,
                }
            );
            _surfaces.Add(
                new Facet(corners[y - 1, x - 1], corners[y, x], corners[y, x - 1])
                {
                    Part = _part,
                    Piece = _pieces.Count,
                    Shade = _shade,
                    Colour = colour,
                }
            );
        }
    }

    public void Sheet(Vector3[][] rows, SKColor colour) => Sheet(rows, _ => colour);

    /// <summary>Adds a flat piece by its outline. `strength` is half its thickness at the edge.</summary>
    public void Plate(Vector3[] outline, SKColor colour, float strength = 0.35f)
    {
        var middle = outline.Aggregate(Vector3.Zero, (sum, corner) => sum + corner) / outline.Length;
        for (var i = 0; i < outline.Length; i++)
        {
            var (one, next) = (outline[i], outline[(i + 1) % outline.Length]);
            Limb(one, next, strength, colour);
            Sheet(
                [
                    [middle, middle],
                    [one, next],
                ],
                colour
            );
        }
    }

    /// <summary>
    /// Adds a round body about the axis between `from` and `to`. Each ring has its place along the axis, from 0 to 1, and its radius.
    /// </summary>
    public void Lathe(Vector3 from, Vector3 to, Func<Vector3, SKColor> colour, params (float Along, float Radius)[] rings)
    {
        const int Corners = 20;
        var axis = Vector3.Normalize(to - from);
        var across = Vector3.Normalize(Vector3.Cross(MathF.Abs(axis.Z) > 0.9f ? Vector3.UnitX : Vector3.UnitZ, axis));
        var upwards = Vector3.Cross(axis, across);
        Sheet(
            Array.ConvertAll(
                rings,
                ring =>
                {
                    var row = new Vector3[Corners + 1];
                    for (var i = 0; i <= Corners; i++)
                    {
                        var (sin, cos) = MathF.SinCos(i * MathF.Tau / Corners);
                        row[i] = Vector3.Lerp(from, to, ring.Along) + (across * cos + upwards * sin) * ring.Radius;
                    }
                    return row;
                }
            ),
            colour
        );
    }

    public void Lathe(Vector3 from, Vector3 to, SKColor colour, params (float Along, float Radius)[] rings) =>
        Lathe(from, to, _ => colour, rings);

    /// <summary>
    /// Adds a round plate that faces `towards`. `colour` gets a place whose X is the angle and whose Y is the way from the middle to the
    /// rim, both from 0 to 1.
    /// </summary>
    public void Disc(Vector3 at, Vector3 towards, float radius, Func<Vector3, SKColor> colour, float strength = 0.5f)
    {
        var way = Vector3.Normalize(towards) * strength;
        Lathe(
            at + way,
            at - way,
            place => colour(place with { Y = ShareOfDisc(place.Y) }),
            (0, 0),
            (0, radius * 0.5f),
            (0, radius),
            (1, radius),
            (1, 0)
        );
    }

    // Returns how far a point of a plate is from the middle (0) to the rim (1). `ring` runs from the middle of the plate's front (0) to
    // that of its back (1).
    private static float ShareOfDisc(float ring) =>
        ring switch
        {
            < 0.5f => ring * 2,
            < 0.75f => 1,
            _ => (1 - ring) * 4,
        };

    /// <summary>Adds a box by two opposite corners.</summary>
    public void Block(Vector3 low, Vector3 high, SKColor colour)
    {
        Vector3 C(int x, int y, int z) => new(x == 0 ? low.X : high.X, y == 0 ? low.Y : high.Y, z == 0 ? low.Z : high.Z);
        Sheet(
            [
                [C(0, 0, 0), C(1, 0, 0)],
                [C(0, 0, 1), C(1, 0, 1)],
            ],
            colour
        );
        Sheet(
            [
                [C(0, 1, 0), C(1, 1, 0)],
                [C(0, 1, 1), C(1, 1, 1)],
            ],
            colour
        );
        Sheet(
            [
                [C(0, 0, 0), C(0, 1, 0)],
                [C(0, 0, 1), C(0, 1, 1)],
            ],
            colour
        );
        Sheet(
            [
                [C(1, 0, 0), C(1, 1, 0)],
                [C(1, 0, 1), C(1, 1, 1)],
            ],
            colour
        );
        Sheet(
            [
                [C(0, 0, 1), C(1, 0, 1)],
                [C(0, 1, 1), C(1, 1, 1)],
            ],
            colour
        );
    }

    public void Draw(Brush brush)
    {
        // A picture that is shown much enlarged needs more pixels per unit.
        var zoom = MathF.Max(MathF.Max(1, Points / ModelPainter.UsualPoints), brush.Canvas.TotalMatrix.ScaleX);
        var piece = _pieces.IndexOf(Piece) + 1;
        if (Piece.Length > 0 && piece == 0)
            throw new FormatException($"there is no piece '{Piece}'");
        var surfaces = piece == 0 ? _surfaces : _surfaces.FindAll(surface => surface.Piece == piece);
        List<Surface> below = piece == 0 ? [] : _surfaces.FindAll(surface => surface.Piece < piece);
        // A piece without surfaces is only the figure's shadow on the ground, which is not drawn here.
        if (surfaces.Count > 0)
            new ModelPainter(surfaces, below, zoom, brush.Lines, Bold).Draw(brush.Canvas);
    }
}
