using System.Numerics;

namespace Verdanth;

/// <summary>
/// What always lies on a map, from its shore to its mountains, worked out before it is drawn. Each part is made when it is first asked for, on
/// whatever thread that is, and others who ask wait for it: nothing that it is made of ever changes. To be begun on the main thread.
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

    /// <summary>Has other threads make all of it.</summary>
    public void MakeAhead()
    {
        Task.Run(() => Sheets);
        // The mountains need to know the rivers, and these the shore.
        Task.Run(() => Ridges);
    }
}
