using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>
/// Where a map's beaches lie, with the surf before them and the mouths of its rivers. `Shore` draws them. It asks nothing but the map, so that any
/// thread can make it.
/// </summary>
internal sealed class ShoreLayout
{
    private const float BeachWidth = 44;

    // Units between two points of the beach, and how far it swings to each side of the shore.
    private const float BeachSpacing = 5;
    private const float BeachSwing = 6.5f;

    // The beach's width in parts of the way to a river's middle, and how far its banks give way to the river that grows wider from afar.
    private const float BankWidth = 2.35f;
    private const float BankSway = 2.2f;

    public ShoreLayout(MapInfo map)
    {
        foreach (var line in ShoreLines.Trace(map.Coast))
        foreach (var beach in Estuary.Part(line, map, Estuaries))
            AddBeach(beach);
    }

    /// <summary>The mouths of all rivers.</summary>
    public List<Estuary> Estuaries { get; } = [];

    public List<Way> Beaches { get; } = [];
    public List<Vector2[]> Surf { get; } = [];

    private void AddBeach(Vector2[] line)
    {
        var way = Way.Through(line, BeachWidth, BeachSpacing);
        var sides = Enumerable.Range(0, way.Places.Length).Select(way.Across).ToArray();
        for (var i = 0; i < sides.Length; i++)
        {
            var place = way.Places[i];
            way.Widths[i] *= 1 + 0.2f * Noise.Swing(place, 47, 2);
            // In a river's mouth it narrows to a bank.
            foreach (var estuary in Estuaries)
                way.Widths[i] = MathF.Min(way.Widths[i], estuary.FromStream(place) * BankWidth);
            var freedom = MathF.Min(way.Widths[i] / BeachWidth, 1);
            way.Places[i] += sides[i] * Noise.Swing(place, 34, 1) * BeachSwing * freedom;
            way.Sways[i] = sides[i] * (1 - freedom) * 6 * BankSway;
        }
        Beaches.Add(way);
        // Waves roll in where the beach is wide, and never across a river's mouth.
        var shallows = new List<Vector2>();
        for (var i = 0; i < sides.Length; i += 3)
            if (way.Widths[i] > BeachWidth * 0.85f)
                shallows.Add(way.Places[i] - sides[i] * BeachWidth * 0.7f);
            else
                AddWaves();
        AddWaves();

        void AddWaves()
        {
            if (shallows.Count > 3)
                Surf.Add([.. shallows]);
            shallows.Clear();
        }
    }
}
