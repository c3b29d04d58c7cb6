using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>What a people makes of the land around its city: the ground, and what grows there and within the walls.</summary>
[Inline]
public sealed class Homeland
{
    // Cells over which its ground gives way to the land's own, and over which water keeps it green.
    private const float Verge = 9;
    private const float WaterReach = 3.6f;

    // Units from one bare place to the next, and how much they differ.
    private const float PatchSize = 11;
    private const float Patchiness = 0.34f;

    // Units from one group of trees to the next.
    private const float GroupSize = 8;

    // What lies around a city in place of snow, where the land is green.
    private static readonly Color BareEarth = Color.Parse("#c2aa7c");

    private Map<string, string> _instead = [];

    /// <summary>Sand, snow or dry earth, and how much of the meadows it covers, from 0 to 1. Below a half only single patches show.</summary>
    public Color Earth { get; private set; } = Color.White;
    public float Cover { get; private set; }

    /// <summary>Groves that stand for those of the land; none where it keeps its own.</summary>
    public List<AssetRef<Sprite>> Groves { get; private set; } = [];

    /// <summary>What it tills around its cities on the map.</summary>
    public List<AssetRef<Sprite>> Crops { get; private set; } = [];

    /// <summary>How much of its woods' ground stays open between the groups of trees, from 0 to 1.</summary>
    public float Openness { get; private set; }

    /// <summary>The colour that blossoming groves take on: white leaves them pink.</summary>
    public Color Blossom { get; private set; } = Color.White;

    /// <summary>Null where the land's own ground stays.</summary>
    public GroundKind? Ground =>
        Cover < 0.5f ? null
        : Earth.R > Earth.B ? GroundKind.Sand
        : GroundKind.Snow;

    /// <summary>The colour of its ground in such a land: nobody brings snow into a green one.</summary>
    public Color EarthIn(GroundKind land) => Ground == GroundKind.Snow && land == GroundKind.Grass ? BareEarth : Earth;

    /// <summary>The drawing that this people has in place of another.</summary>
    public string Of(string drawing) => _instead.Get(drawing) ?? drawing;

    /// <summary>Trees grow there, where the land has woods.</summary>
    public bool HasTreesAt(Vector2 place) => Openness == 0 || Noise.At(place / GroupSize, 74) > Openness;

    /// <summary>How much is covered at a place of the map, so many cells before the city's land ends and from the nearest water.</summary>
    public float CoverAt(Vector2 place, float toEnd, float fromWater) =>
        CoverAt(place, toEnd / Verge) * Math.Clamp(fromWater / WaterReach, 0, 1);

    /// <summary>The same where the land's own ground has left it so much room: 1 is all, and 0 or less none.</summary>
    public float CoverAt(Vector2 place, float room)
    {
        var cover = Cover + Noise.Swing(place, PatchSize, 71) * Patchiness * Math.Clamp(2 - 2 * Cover + 0.3f, 0, 1);
        return Math.Clamp(cover, 0, 1) * Math.Clamp(room, 0, 1);
    }
}
