/*
 * Measures frames of the kingdom map loaded with territory, fog, objects and far-view markers.
 * Start builds the scene through the game's own managers; each benchmark then makes a change and
 * steps the shared _runtime, so the change and the frame that takes it in are timed together.
 * StartFarOut builds the same scene and pulls the camera out, for the plan benchmark alone.
 * LandCosts calls the same methods by hand, so set-up must come before the first frame and Stop
 * after the last.
 */
using System.Diagnostics;
using System.Numerics;
using BenchmarkDotNet.Attributes;
using Engine;
using NetworkMessage;
using Verdanth;

namespace Tests.Benchmarks;

/// <summary>
/// Fog, the land of 50 alliances, 300 objects and 5,000 markers. Aims, besides drawing: a pan under 2 ms a frame without allocating, a new
/// flag or a cleared block under 2 ms, a frame of the plan under 4 ms, and none over 25 ms from the city to the plan and back.
/// </summary>
[MemoryDiagnoser]
public class LandBenchmarks
{
    /// <summary>
    /// Even, so the turning point falls on a whole frame: 60 of 120.
    /// </summary>
    internal const int ZoomFrames = 120;

    private const int Alliances = 50;
    private const int Flags = 20;
    private const int Objects = 300;
    private const int Markers = 5000;
    private const float Near = 900;
    private const float Farthest = 40_000;

    private static readonly Vector2 Here = new(4000, 4000);

    private Runtime _runtime = null!;
    private int _turn,
        _zoomFrame;
    private double _slowest;

    [GlobalSetup]
    public void Start()
    {
        _runtime = MapStart.LookAt(Here, Near);
        // All is uncovered but the chunk whose corner is in view, and the one whose blocks are cleared.
        var open = new BitCollection { bitSize = 64, rawValue = [0x7F, 0xFF, 0xFF, 0xFF, 0xF7, 0xFF, 0xFF, 0xFF] };
        FogManager.Instance.OnSC_FOG_FULL_DATA(new() { chunkClearInfo = open, leftChunkDetail = [] });
        var land = new SC_TERRITORY_FILTER_VIEW_REQUEST { viewTerritories = [] };
        for (var alliance = 0; alliance < Alliances; alliance++)
        {
            var squares = new List<TerritoryFilterViewData>();
            for (var flag = 0; flag < Flags; flag++)
            {
                // Alliances lie in seven columns, each with a patch of 5 by 4 touching squares of
                // size 3. Alliance 8 with flag 7 gives x = 56 + 26 + 2 * 3 = 88 and y = 48 + 3 + 3
                // = 54.
                var square = SquareAt(alliance % 7 * 56 + 26 + flag % 5 * 3, alliance / 7 * 48 + 3 + flag / 5 * 3);
                squares.Add(new() { objectId = 10_000 + alliance * Flags + flag, occupationFlags = square });
                // The boundary manager gets the same square under the same id, since land goes to
                // the filter view alone.
                Hold(squares[^1].objectId, alliance + 1, square);
            }
            land.viewTerritories.Add(
                new()
                {
                    allianceId = alliance + 1,
                    color = alliance % 9 + 1,
                    territories = squares,
                }
            );
        }
        for (var i = 0; i < Objects; i++)
        {
            var point = new GatherObjectData
            {
                type = EFieldObjectType.GatherObject,
                gatherObjectLevelTemplateId = 1,
                objectId = i + 1,
            };
            (point.position, point.battleData) = (Here + new Vector2(i % 20 - 20, i / 20 - 8) * 4, new());
            FieldObjectContextManager.Instance.CreateFieldObject(point, isFieldSpawnInView: false);
        }
        FilterViewManager.Instance.EnterWorld();
        FilterViewTerrainManager.Instance.EnterWorld();
        FilterViewTerrainManager.Instance.OnSC_TERRITORY_FILTER_VIEW_REQUEST(land);
        // Rows of 70 reach from (1100, 1500) to x 6896 and y 6328, so the markers lie all round
        // Here.
        for (var i = 0; i < Markers; i++)
            FilterViewManager.Instance.SpawnOrUpdate(
                new()
                {
                    type = EFieldObjectType.City,
                    objectId = i + 1,
                    position = new(1100 + i % 70 * 84, 1500 + i / 70 * 68),
                }
            );
        _runtime.Step(120);
    }

    [GlobalSetup(Target = nameof(A_frame_of_the_plan))]
    public void StartFarOut()
    {
        Start();
        CameraManager.Instance.DistanceFromViewPoint = Farthest;
        _runtime.Step(1200);
        Console.WriteLine($"// Markers: {FilterViewManager.Instance.FilterMapObjectList.Count()}");
    }

    [GlobalCleanup]
    public void Stop()
    {
        // Stays zero unless the whole zoom benchmark ran, since StepZoom does not time itself.
        if (_slowest > 0)
            Console.WriteLine($"// Slowest frame while zooming: {_slowest:0.0} ms");
        _runtime.Dispose();
    }

    [Benchmark]
    public void A_frame_of_panning()
    {
        // The sine swings x between 3972 and 3988 in about 126 frames, so the view keeps moving
        // but stays in one neighbourhood.
        CameraManager.Instance.SetViewPointOnField(Here + new Vector2(MathF.Sin(++_turn * 0.05f) * 8 - 20, 20));
        _runtime.Step();
    }

    [Benchmark]
    public void A_frame_with_a_new_flag()
    {
        // Id 1 lies outside the 10,000 to 10,999 used in Start. The square passes between
        // alliances 2 and 1, so each call changes its owner.
        Hold(1, 1 + ++_turn % 2, SquareAt(199, 199));
        _runtime.Step();
    }

    /// <summary>A block is cleared only once, so the layer is given its cells directly.</summary>
    [Benchmark]
    public void A_frame_with_a_cleared_block()
    {
        FogManager.Instance.OnCleared.Raise((new SelectFogIndexData(Here - new Vector2(10), 16).IndexDataGroup, EFogClearReason.Scout));
        _runtime.Step();
    }

    [Benchmark]
    public void A_frame_of_the_plan()
    {
        // Cycles from 40,000 down to 39,020 in steps of 20, so no two successive frames share a
        // distance.
        CameraManager.Instance.DistanceFromViewPoint = Farthest - ++_turn % 50 * 20;
        _runtime.Step();
    }

    [Benchmark]
    public void From_the_city_to_the_plan_and_back()
    {
        for (var frame = 0; frame < ZoomFrames; frame++)
        {
            var begin = Stopwatch.GetTimestamp();
            StepZoom();
            _slowest = Math.Max(_slowest, Stopwatch.GetElapsedTime(begin).TotalMilliseconds);
        }
    }

    /// <summary>The next frame of the way out and back.</summary>
    internal void StepZoom()
    {
        const float half = ZoomFrames / 2f;
        // Rises from 0 to 1 and falls again: frame 0 gives 0, frame 30 gives 0.5, frame 60 gives 1
        // and frame 90 gives 0.5.
        var outwards = 1 - MathF.Abs(_zoomFrame++ % ZoomFrames - half) / half;
        // The power scales the distance by the same factor each frame, about 1.09, so halfway out
        // is about 3,225 and not 20,130.
        CameraManager.Instance.DistanceFromViewPoint = 260 * MathF.Pow(Farthest / 260, outwards);
        _runtime.Step();
    }

    private static OccupationFlags SquareAt(int x, int y) =>
        new()
        {
            baseIndex = new(x, y),
            size = 3,
            flags = -1,
        };

    private static void Hold(long building, long alliance, OccupationFlags square) =>
        AllianceBoundaryManager.Instance.AddTerritory(
            square,
            alliance,
            building,
            ETerritoryState.Activate,
            EConstructState.Complete,
            Color.White,
            1,
            1
        );
}
