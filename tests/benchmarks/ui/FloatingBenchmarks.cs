/*
 * Measures a frame in which the camera jumps a little over a field of 200 cities, once with their
 * name tags and once without. `Start` places the cities, lets frames run until the tags are there,
 * and proves that they are shown and follow the camera before anything is timed. Only then are the
 * tags closed for the run without them, so both runs share the same preparation.
 */
using System.Numerics;
using BenchmarkDotNet.Attributes;
using Engine;
using NetworkMessage;
using Verdanth;

namespace Tests.Benchmarks;

/// <summary>A frame in which the camera moves over 200 cities, with and without their name tags. The tags may cost 1 ms.</summary>
[MemoryDiagnoser, InProcess]
public class FloatingBenchmarks
{
    private const int Cities = 200;
    private static readonly Vector2 Here = new(4000, 4000);

    private Runtime _runtime = null!;
    private int _frame;

    [Params(true, false)]
    public bool WithTags;

    [GlobalSetup]
    public void Start()
    {
        _runtime = MapStart.LookAt(Here, 900);
        for (var i = 0; i < Cities; i++)
        {
            // Lays the cities out in 10 rows of 20, 6 apart, around the point the camera looks at:
            // the first is at (3940, 3970), the last at (4054, 4024).
            var place = Here + new Vector2(i % 20 - 10, i / 20 - 5) * 6;
            FieldObjectContextManager.Instance.CreateFieldObject(
                new CityData
                {
                    type = EFieldObjectType.City,
                    objectId = i + 1,
                    position = place,
                    battleData = new(),
                    characterId = i + 1,
                    characterName = "Osric",
                    allianceInitial = "",
                    templeLevel = 4,
                },
                isFieldSpawnInView: false
            );
        }
        _runtime.Step(120);
        var tags = UIFloatingManager.Instance.GetFloatings(EFloatingId.CityNameTag).Count(static tag => tag.Owner.ActiveInTree);
        if (tags < Cities)
            throw new InvalidOperationException($"Only {tags} cities have a tag");
        var tag = UIFloatingManager.Instance.GetFloatings(EFloatingId.CityNameTag).First();
        var before = tag.Owner.Position;
        CameraManager.Instance.SetViewPointOnField(Here + Vector2.One, teleport: true);
        _runtime.Step();
        // Tags that don't follow the camera would make the benchmark cheap and meaningless, so the
        // setup fails instead.
        if (tag.Owner.Position == before)
            throw new InvalidOperationException("The tags stand still");
        if (!WithTags)
            UIFloatingManager.Instance.CloseAll();
        _runtime.Step(10);
    }

    [Benchmark]
    public void A_frame_of_a_moving_camera()
    {
        _frame++;
        // Moves by 0.2 a frame, from 0 up to 3.8, and then jumps back to 0. Two frames in a row
        // thus never ask for the same point, and the camera stays near the cities.
        CameraManager.Instance.SetViewPointOnField(Here + new Vector2(_frame % 20 * 0.2f, 0), teleport: true);
        _runtime.Step();
    }

    [GlobalCleanup]
    public void End() => _runtime.Dispose();
}
