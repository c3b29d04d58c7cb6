using System.Numerics;

namespace Verdanth;

/// <summary>The land around a civilization's cities: its ground, and what grows there and within the walls.</summary>
[Inline]
public sealed class Homeland
{
    // Cells over which a city's sand or snow fades into the land's own ground.
    private const float RimWidth = 9;

    // Cells from water over which the ground stays greener.
    private const float WaterReach = 3.6f;

    // Map units from one bare patch of ground to the next.
    private const float PatchDistance = 11;

    // Most that a patch of ground adds to `Cover` or takes from it.
    private const float PatchStrength = 0.34f;

    // Map units from one group of trees to the next.
    private const float TreeGroupDistance = 8;

    // Colour of the ground that replaces snow around other players' cities on the map in a green land.
    private static readonly Color BareEarth = Color.Parse("#c2aa7c");

    private Map<string, string> _instead = [];

    /// <summary>Colour of the ground around this civilization's cities: sand, snow or dry earth.</summary>
    public Color Earth { get; private set; } = Color.White;

    /// <summary>How much of the meadows `Earth` covers, from 0 to 1. Below 0.5 it only shows in patches.</summary>
    public float Cover { get; private set; }

    /// <summary>Groves that replace those of the land; empty when the land's own stay.</summary>
    public List<AssetRef<Sprite>> Groves { get; private set; } = [];

    /// <summary>The fields around this civilization's cities on the map.</summary>
    public List<AssetRef<Sprite>> Crops { get; private set; } = [];

    /// <summary>How much of the woods' ground stays free between groups of trees, from 0 to 1.</summary>
    public float Openness { get; private set; }

    /// <summary>Tint of blossoming groves, which are drawn in pink.</summary>
    public Color Blossom { get; private set; } = Color.White;

    /// <summary>The kind of ground that replaces the land's own; null when the land's own stays.</summary>
    public GroundKind? Ground =>
        Cover < 0.5f ? null
        : Earth.R > Earth.B ? GroundKind.Sand
        : GroundKind.Snow;

    /// <summary>
    /// Returns the colour of the ground around another player's city on the map. In a green land, bare earth replaces snow.
    /// </summary>
    public Color EarthIn(GroundKind land) => Ground == GroundKind.Snow && land == GroundKind.Grass ? BareEarth : Earth;

    /// <summary>Returns the drawing that this civilization uses instead of another, or that drawing itself if there is none.</summary>
    public string Of(string drawing) => _instead.Get(drawing) ?? drawing;

    /// <summary>Whether a position in the woods has trees, and is not in a gap between them.</summary>
    public bool HasTreesAt(Vector2 place) => Openness == 0 || Noise.At(place / TreeGroupDistance, 74) > Openness;

    /// <summary>
    /// Returns how much of the ground is sand, snow or dry earth at a position on the map, from 0 to 1. `toEnd` is the distance to the end
    /// of the city's land, and `fromWater` that to the nearest water, in cells.
    /// </summary>
    public float CoverAt(Vector2 place, float toEnd, float fromWater) =>
        CoverAt(place, toEnd / RimWidth) * Math.Clamp(fromWater / WaterReach, 0, 1);

    /// <summary>
    /// Returns how much of the ground is sand, snow or dry earth at a position on the map, from 0 to 1. `room` is the most that is allowed
    /// there; 0 or less is none.
    /// </summary>
    public float CoverAt(Vector2 place, float room)
    {
        var cover = Cover + Noise.Swing(place, PatchDistance, 71) * PatchStrength * Math.Clamp(2 - 2 * Cover + 0.3f, 0, 1);
        return Math.Clamp(cover, 0, 1) * Math.Clamp(room, 0, 1);
    }
}
