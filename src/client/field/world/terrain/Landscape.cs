using System.Numerics;

namespace Verdanth;

/// <summary>
/// Everything on a map that never changes, from its shore to its mountains. It is computed before it is drawn. Each part is computed when a
/// thread first asks for it, and other threads that ask wait for it. Has to be created on the main thread.
/// </summary>
internal sealed class Landscape
{
    private readonly Lazy<LandSheets> _sheets;
    private readonly Lazy<ShoreLayout> _shore;
    private readonly Lazy<CourseLayout> _courses;
    private readonly Lazy<RidgeLayout> _ridges;

    public Landscape(MapInfo map, List<Vector2> passes, IChunkResource? chunkKinds)
    {
        var drawings = new LandDrawings();
        _sheets = new(() => new LandSheets(map, chunkKinds));
        _shore = new(() => new ShoreLayout(map));
        _courses = new(() => new CourseLayout(map, new BareGround(map, chunkKinds), Shore.Estuaries, passes, drawings));
        _ridges = new(() => new RidgeLayout(map, new BareGround(map, chunkKinds), Courses.RiverWays, passes, drawings));
        Map = map;
    }

    public MapInfo Map { get; }
    public LandSheets Sheets => _sheets.Value;
    public ShoreLayout Shore => _shore.Value;
    public CourseLayout Courses => _courses.Value;
    public RidgeLayout Ridges => _ridges.Value;

    /// <summary>Starts computing all parts on other threads, before they are needed.</summary>
    public void MakeAhead()
    {
        Task.Run(() => Sheets);
        // The mountains need the rivers, and the rivers need the shore, so this computes all three.
        Task.Run(() => Ridges);
    }
}
