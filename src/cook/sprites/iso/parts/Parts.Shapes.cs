using System.Numerics;
using SkiaSharp;

namespace Cook.Sprites.Iso;

public static partial class Parts
{
    // A beam from `at` to `at` plus `to` (x and y in cells, z in units).
    private static IEnumerable<Solid> Pole(Node node)
    {
        var to = node.Numbers("to", 0, 0, 20);
        var (from, end) = (node.At, node.At + new Vector3(to[0], to[1], to[2]));
        var colour = node.Colour("colour", "#a97c4f");
        var width = node.Number("width", 2.4f);
        var low = Vector3.Min(from, end) - new Vector3(0.03f, 0.03f, 0);
        yield return new Stack(
            low,
            Vector3.Max(from, end) + new Vector3(0.03f, 0.03f, 0.5f) - low,
            brush => brush.Pole(Grid.Project(from), Grid.Project(end), colour, width)
        );
    }

    // A flat piece. `points` are its corners: "x y z, x y z, ...".
    private static IEnumerable<Solid> Plate(Node node)
    {
        var at = node.At;
        var corners = node.Text("points", "")
            .Split(',')
            .Select(text =>
            {
                var part = Array.ConvertAll(text.Split(' ', StringSplitOptions.RemoveEmptyEntries), Node.Number);
                return at + new Vector3(part[0], part[1], part.Length > 2 ? part[2] : 0);
            })
            .ToArray();
        var colour = node.Colour("colour", "banner");
        float? tone = node.Has("tone") ? node.Number("tone", 1) : null;
        var low = corners.Aggregate(Vector3.Min);
        yield return new Stack(
            low,
            corners.Aggregate(Vector3.Max) - low + new Vector3(0.02f, 0.02f, 0.5f),
            brush => brush.Solid([new Face(corners, colour) { BothSides = true, Tone = tone ?? 1 }])
        );
    }

    // A flat drawing, given as an SVG path around the place where it stands. It faces the viewer, or lies on a wall if `face` is left or
    // right.
    private static IEnumerable<Solid> Shape(Node node)
    {
        var path = SKPath.ParseSvgPathData(node.Text("d", "")) ?? throw new FormatException("'d' is no path");
        var colour = node.Colour("colour", "#f3e7cd");
        var line = node.Number("line", 1.3f);
        var scale = node.Number("scale", 1);
        var face = node.Text("face", "");
        var shade = node.Has("shade") ? SKPath.ParseSvgPathData(node.Text("shade", "")) : null;
        var at = node.At;
        yield return new Mark(
            at,
            node.Number("radius", 0.05f),
            node.Number("height", 8),
            (brush, foot) =>
            {
                void Draw(Brush on)
                {
                    if (line > 0)
                        on.Outline(path, colour, line * 0.75f);
                    on.Fill(path, colour);
                    if (shade is not null)
                        on.Fill(shade, colour.Times(0.78f));
                }
                if (face == "")
                    brush.At(foot, scale, () => Draw(brush));
                else
                    brush.OnWall(
                        face == "left",
                        at,
                        wall =>
                        {
                            wall.Canvas.Scale(1, -1);
                            wall.At(default, scale, () => Draw(wall));
                        }
                    );
            },
            node.Number("shadow", 0)
        );
    }

    // A wooden board with an emblem. It stands on a post of the given `height`, or hangs on the wall behind it if there is none. It lies
    // in the plane of the left wall unless `face` says right, so that it cannot be taken for the icons that float over buildings.
    private static IEnumerable<Solid> Sign(Node node)
    {
        var height = node.Number("height", 0);
        var radius = node.Number("radius", 7.5f);
        var colour = node.Colour("colour", "#94602f");
        var isLeft = node.Text("face", "left") == "left";
        var emblem = Emblems.Find(node.Text("emblem", "star"));
        var at = node.At;
        yield return new Mark(
            at,
            0.05f,
            height + radius,
            (brush, foot) =>
            {
                if (height > 0)
                    brush.Pole(foot, new SKPoint(foot.X, foot.Y - height), Wood, 2.4f);
                brush.OnWall(isLeft, at + new Vector3(0, 0, height), wall => DrawBoard(wall, isLeft, radius, colour, emblem));
            },
            height > 0 ? 0.1f : 0
        );
    }

    private static void DrawBoard(Brush wall, bool isLeft, float radius, SKColor colour, (SKPath Path, SKColor Colour)[] emblem)
    {
        var board = new SKRoundRect(new SKRect(-radius, -radius, radius, radius), radius * 0.24f);
        using var builder = new SKPathBuilder();
        builder.AddRoundRect(board);
        using var path = builder.Detach();
        wall.Outline(path, colour);
        wall.Fill(path, colour.Times(0.66f));
        wall.Canvas.Save();
        wall.Canvas.Scale(1 - 2.6f / radius);
        wall.Fill(path, colour);
        wall.Canvas.Restore();
        wall.Canvas.Save();
        // On a wall y runs upwards, and on a left wall x runs to the left. The emblem is turned back here.
        wall.Canvas.Scale((radius - 2.4f) / (isLeft ? -10 : 10), (2.4f - radius) / 10);
        foreach (var (drawing, fill) in emblem)
        {
            wall.Outline(drawing, colour, 0.5f);
            wall.Fill(drawing, fill);
        }
        wall.Canvas.Restore();
    }
}
