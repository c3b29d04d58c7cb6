/*
 * Keeps a fixed set of small coloured vector drawings and hands them out by name. Each is written
 * as SVG path data with one colour per part, is turned into Skia paths and colours once, when the
 * class is initialized, and is then looked up by `Find`. Callers share the same path objects, so
 * they must not dispose or change them.
 */
using SkiaSharp;

namespace Cook.Sprites.Iso;

/// <summary>
/// Small pictures that show what a building is for, such as a sword or a coin. They reach up to 10 units from their middle.
/// </summary>
public static class Emblems
{
    /// <summary>
    /// The parts stand in painting order: the coin's inner disc of 5.5 has to follow the one of
    /// 8.5, or it would be hidden. Circles end 0.1 beside their start, since an SVG arc whose two
    /// ends are the same point is left out. The wheel's inner circle turns against the outer one,
    /// which makes it a hole under the winding rule; the spokes turn with the outer one and stay
    /// filled.
    /// </summary>
    private static readonly Dictionary<string, (string Path, string Colour)[]> Drawings = new()
    {
        ["sword"] =
        [
            ("M-8.6,-8.6 L-5.4,-8 L7.6,5 L5,7.6 L-8,-5.4 Z M8.6,-8.6 L8,-5.4 L-5,7.6 L-7.6,5 L5.4,-8 Z", "#5f7390"),
            ("M8.6,2.4 L9.8,3.8 L3.8,9.8 L2.4,8.6 Z M-8.6,2.4 L-9.8,3.8 L-3.8,9.8 L-2.4,8.6 Z", "#8a5a2b"),
        ],
        ["bow"] = [("M-4,-9.5 Q9,0 -4,9.5 L-5.6,8 Q4.6,0 -5.6,-8 Z", "#8a5a2b"), ("M-9.4,-1.1 H5 V-4 L10,0 L5,4 V1.1 H-9.4 Z", "#5f7390")],
        ["horse"] = [("M-6,9 Q-6,0 -1,-4 L0,-9 L3,-6 Q8,-3 8,1 L5,3 L1,1 Q3,5 2,9 Z", "#8a5a2b")],
        ["wheel"] = [("M0,-9 A9,9 0 1 1 -0.1,-9 Z M0,-6 A6,6 0 1 0 0.1,-6 Z M-1,-7 H1 V7 H-1 Z M-7,-1 H7 V1 H-7 Z", "#8a5a2b")],
        ["cross"] = [("M-2.6,-8 H2.6 V-2.6 H8 V2.6 H2.6 V8 H-2.6 V2.6 H-8 V-2.6 H-2.6 Z", "#3fa55a")],
        ["mug"] =
        [
            ("M-6,-4 H4 V7 Q-1,9 -6,7 Z", "#d9a441"),
            ("M-7,-4 Q-6,-9 -1,-8 Q4,-9 5,-4 Z", "#fffdf5"),
            ("M4,-2 Q9,-2 9,2 Q9,6 4,5 L4,3.4 Q7,4 7,2 Q7,-0.4 4,-0.4 Z", "#b07f2a"),
        ],
        ["coin"] = [("M0,-8.5 A8.5,8.5 0 1 1 -0.1,-8.5 Z", "#d9a441"), ("M0,-5.5 A5.5,5.5 0 1 1 -0.1,-5.5 Z", "#f5d37a")],
        ["book"] =
        [
            ("M0,-5 Q-5,-8 -9,-6 V6 Q-5,4 0,7 Q5,4 9,6 V-6 Q5,-8 0,-5 Z", "#4d86c6"),
            ("M0,-3.6 Q-4,-6 -7.6,-4.6 V4 Q-4,2.6 0,5 Q4,2.6 7.6,4 V-4.6 Q4,-6 0,-3.6 Z", "#fffdf5"),
        ],
        ["hammer"] = [("M-1.2,-2 H1.2 V9 H-1.2 Z", "#8a5a2b"), ("M-7,-8 H5 L7,-5 L5,-2 H-7 Z", "#7b8ba3")],
        ["star"] = [("M0,-9 L2.6,-3 L9,-2.6 L4,1.6 L5.6,8 L0,4.4 L-5.6,8 L-4,1.6 L-9,-2.6 L-2.6,-3 Z", "#d9a441")],
        ["shield"] =
        [
            ("M0,-9 L7.6,-6 V0 Q7,6.4 0,9.4 Q-7,6.4 -7.6,0 V-6 Z", "#c9524a"),
            ("M0,-9 L7.6,-6 V0 Q7,6.4 0,9.4 Z", "#4d86c6"),
            ("M-2.4,-1.4 H-1 V-4 H1 V-1.4 H2.4 V0.8 H1 V4 H-1 V0.8 H-2.4 Z", "#fffdf5"),
        ],
        ["question"] =
        [
            ("M-5,-4 Q-5,-9 0,-9 Q6,-9 6,-4 Q6,-1 2,1 V4 H-2 V-1 Q2,-2 2,-4 Q2,-6 0,-6 Q-1.6,-6 -1.6,-4 Z M-2,5.4 H2 V9 H-2 Z", "#4d86c6"),
        ],
        ["eye"] = [("M-9,0 Q0,-9 9,0 Q0,9 -9,0 Z", "#f7f1e3"), ("M0,-4 A4,4 0 1 1 -0.1,-4 Z", "#4d86c6")],
        ["gem"] = [("M-8,-3 L-4,-7 H4 L8,-3 L0,8 Z", "#5fc9d4"), ("M-4,-7 L-2.6,-3 H-8 Z M2.6,-3 L0,8 L8,-3 Z", "#3a9fb0")],
        ["scroll"] =
        [
            ("M-6,-8 H6 V8 H-6 Z", "#fffdf5"),
            ("M-4,-5 H4 V-4 H-4 Z M-4,-2 H4 V-1 H-4 Z M-4,1 H4 V2 H-4 Z M-4,4 H1 V5 H-4 Z", "#8a6a3f"),
        ],
    };

    /// <summary>
    /// Has to stand below `Drawings`: static fields are set in the order of the text, and above it
    /// this would read null.
    /// </summary>
    private static readonly Dictionary<string, (SKPath, SKColor)[]> Read = Drawings.ToDictionary(
        one => one.Key,
        one => Array.ConvertAll(one.Value, part => (SKPath.ParseSvgPathData(part.Path), Tones.Parse(part.Colour)))
    );

    /// <summary>
    /// Names are matched with their case, so "Sword" is not found.
    /// </summary>
    public static (SKPath Path, SKColor Colour)[] Find(string name) =>
        Read.TryGetValue(name, out var found)
            ? found
            : throw new FormatException($"there is no emblem '{name}'; there are {string.Join(", ", Read.Keys.Order())}");
}
