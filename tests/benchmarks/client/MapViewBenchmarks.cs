/*
 * Times the map together with the views of its objects, at a fixed distance and on a zoom from the
 * city to the world plan and back. Start fills the view with troops, cities, gathering places and
 * monsters and refuses to go on if any lacks a view. Both benchmarks step the same _runtime; the
 * zoom also keeps its slowest frame in _slowest, which Stop prints, because an average over the
 * whole way would hide a single long frame.
 */
using System.Diagnostics;
using System.Numerics;
using BenchmarkDotNet.Attributes;
using Engine;
using NetworkMessage;
using Verdanth;

namespace Tests.Benchmarks;

/// <summary>
/// The map with its ground and views: 300 objects in view, 100 of them marching. Aims: a frame under 6 ms, and no frame over 33 ms on the
/// way from the city to the plan of the world and back.
/// </summary>
[MemoryDiagnoser]
public class MapViewBenchmarks
{
    private const int Troops = 100;
    private const int Cities = 40;
    private const int Objects = 300;
    private const int WayFrames = 60;
    private const float Nearest = 260;
    private const float Farthest = 40_000;
    private const float Field = 900;

    private static readonly Vector2 Here = new(4000, 4000);

    private Runtime _runtime = null!;
    private double _slowest;

    [GlobalSetup]
    public void Start()
    {
        _runtime = MapStart.LookAt(Here, Field);
        for (var i = 0; i < Objects; i++)
        {
            // Rows of 20, six units apart: x runs from -60 to 54 around Here and y from -48 to 36.
            var place = Here + new Vector2(i % 20 - 10, i / 20 - 8) * 6;
            var troop = MapStart.Troop(place, speed: i < Troops ? 0.01f : 0);
            // The arms are tried in order, so the index sets the mix: 0 to 99 are troops, 100 to
            // 139 cities, and from 140 on even numbers are gathering places and odd ones monsters,
            // 80 of each.
            FieldObjectData record = i switch
            {
                < Troops => new UserTroopData
                {
                    type = EFieldObjectType.UserTroop,
                    troop = troop,
                    characterName = "Osric",
                    allianceInitial = "",
                },
                < Troops + Cities => new CityData
                {
                    type = EFieldObjectType.City,
                    characterId = i,
                    characterName = "Osric",
                    allianceInitial = "",
                    templeLevel = 4,
                },
                _ when i % 2 == 0 => new GatherObjectData { type = EFieldObjectType.GatherObject, gatherObjectLevelTemplateId = 1 },
                _ => new NPCData
                {
                    type = EFieldObjectType.NPC,
                    troop = troop,
                    npcType = ENPCType.Barbarian,
                    npcTemplateId = 1,
                    npcLevel = 1,
                    ownerName = "",
                },
            };
            (record.objectId, record.position, record.battleData) = (i + 1, place, new());
            FieldObjectContextManager.Instance.CreateFieldObject(record, isFieldSpawnInView: false);
        }
        _runtime.Step(120);
        // Missing views would make the frames cheaper and the result meaningless.
        if (FieldObjectManager.Instance.FieldObjects.Count < Objects)
            throw new InvalidOperationException($"Only {FieldObjectManager.Instance.FieldObjects.Count} objects have a view");
    }

    [GlobalCleanup]
    public void Stop()
    {
        if (_slowest > 0)
            Console.WriteLine($"// Slowest frame while zooming: {_slowest:0.0} ms");
        _runtime.Dispose();
    }

    [Benchmark]
    public void A_frame_with_300_views() => _runtime.Step();

    [Benchmark]
    public void Out_to_the_plan_of_the_world_and_back()
    {
        // Both ends are included, which makes 121 frames: way is 0 at frame 0, 1 at frame 60 and 0
        // again at frame 120, so each call leaves the camera at the nearest distance.
        for (var frame = 0; frame <= WayFrames * 2; frame++)
        {
            var way = 1 - MathF.Abs(frame - WayFrames) / WayFrames;
            CameraManager.Instance.DistanceFromViewPoint = Nearest * MathF.Pow(Farthest / Nearest, way);
            // Taken after the distance is set, so _slowest covers the step alone.
            var begin = Stopwatch.GetTimestamp();
            _runtime.Step();
            _slowest = Math.Max(_slowest, Stopwatch.GetElapsedTime(begin).TotalMilliseconds);
        }
    }
}
