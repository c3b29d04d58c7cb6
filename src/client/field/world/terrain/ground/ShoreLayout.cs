using System.Numerics;

namespace Verdanth;

/// <summary>
/// Works out where a map's beaches lie, with the surf before them and the mouths of its rivers. `Shore` draws them. Any thread may create
/// an instance, since the constructor reads nothing but the map. All lengths are in map units.
/// </summary>
internal sealed class ShoreLayout
{
    private const float BeachWidth = 44;

    // The distance between two points of the beach.
    private const float BeachSpacing = 5;

    // How far the beach winds to each side of the shore.
    private const float BeachSwing = 6.5f;

    // In a river's mouth, the beach is at most this many times as wide as its distance from the river's middle line.
    private const float BankWidthShare = 2.35f;

    // A factor for how far the beach moves aside in a river's mouth when the camera is far away, since the river is drawn wider then.
    private const float BankSway = 2.2f;

    public ShoreLayout(MapInfo map)
    {
        foreach (var line in ShoreLines.Trace(map.Coast))
        foreach (var beach in Estuary.Part(line, map, Estuaries))
            AddBeach(beach);
    }

    /// <summary>The mouths of the rivers that flow into the sea, without those that `Estuary.Part` leaves out.</summary>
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
            // In a river's mouth the beach narrows to the river's bank.
            foreach (var estuary in Estuaries)
                way.Widths[i] = MathF.Min(way.Widths[i], estuary.FromStream(place) * BankWidthShare);
            var freedom = MathF.Min(way.Widths[i] / BeachWidth, 1);
            way.Places[i] += sides[i] * Noise.Swing(place, 34, 1) * BeachSwing * freedom;
            way.Sways[i] = sides[i] * (1 - freedom) * 6 * BankSway;
        }
        Beaches.Add(way);
        // Lays waves only where the beach is wide, and never across a river's mouth.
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
