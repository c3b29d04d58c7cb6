/*
 * Times a step of the game's map logic while nothing is drawn for the objects on it. Start loads
 * the data, starts a runtime, swaps in a FieldGame whose spawn methods are empty, and only then
 * creates the troops and monsters, so no view is built for them. The single benchmark steps that
 * runtime, and Stop disposes of it.
 */
using System.Numerics;
using BenchmarkDotNet.Attributes;
using DataCenter;
using Engine;
using NetworkMessage;
using Verdanth;

namespace Tests.Benchmarks;

/// <summary>
/// A frame of the map's model alone: 300 objects in view, 100 of them marching. Aims: under 50 µs, and nothing allocated.
/// </summary>
[MemoryDiagnoser]
public class MapBenchmarks
{
    private const int Troops = 100;
    private const int Monsters = 200;
    private static readonly Vector2 Here = new(4000, 4000);

    private Runtime _runtime = null!;

    [GlobalSetup]
    public void Start()
    {
        DataTables.Load(Path.Combine(Game.ContentFolder, "data"));
        _runtime = Runtime.Start(new RuntimeOptions { HeldClock = true, ContentFolder = Game.ContentFolder });
        // Must be in place before the first object is created, or the objects would spawn through
        // whatever FieldGame was current.
        FieldGame.Current = new WithoutViews();
        GameStarter.GameState = GameStarter.EGameState.Ingame;
        Assets.Get<CameraSettingResource>(nameof(CameraSettingResource)).Value!.Initialize();
        Assets.Get<LODViewResource>(nameof(LODViewResource)).Value!.Initialize();
        CameraManager.Instance.ChangeField(new FieldChangeCameraDataBase(EClientFieldType.Kingdom, isExistMyCity: true, useMapSync: false));
        CameraManager.Instance.SetViewPointOnField(Here, teleport: true);
        for (var i = 0; i < Troops + Monsters; i++)
        {
            // Rows of 20, three units apart, around Here: x runs from -30 to 27 and y from -24 to
            // 18.
            var place = Here + new Vector2(i % 20 - 10, i / 20 - 8) * 3;
            // The first 100 march, so slowly that they hardly leave their places; the other 200
            // get speed 0 and a path of one point.
            var troop = MapStart.Troop(place, speed: i < Troops ? 0.001f : 0);
            FieldObjectData record =
                i < Troops
                    ? new UserTroopData
                    {
                        type = EFieldObjectType.UserTroop,
                        troop = troop,
                        characterName = "",
                        allianceInitial = "",
                    }
                    : new NPCData
                    {
                        type = EFieldObjectType.NPC,
                        troop = troop,
                        npcType = ENPCType.Barbarian,
                        npcTemplateId = 1,
                        npcLevel = 1,
                        ownerName = "",
                    };
            (record.objectId, record.position, record.battleData) = (i + 1, place, new());
            FieldObjectContextManager.Instance.CreateFieldObject(record, isFieldSpawnInView: false);
        }
        _runtime.Step(20);
        // An object that did not spawn would make the frame look cheaper than it is, so a short
        // count stops the run instead of giving a wrong figure.
        if (FieldObjectContextManager.Instance.FieldObjects.Count(one => one.IsComponentSpawned) < Troops + Monsters)
            throw new InvalidOperationException("Some objects are out of view");
    }

    private sealed class WithoutViews : FieldGame
    {
        public override bool CanSpawn(EFieldObjectDataType type) => true;

        public override void Spawn(FieldObjectCommon one, FieldObjectCommon.EObjectSpawnReason reason) { }

        public override void Despawn(FieldObjectCommon one, FieldObjectCommon.EObjectDespawnReason reason) { }
    }

    [GlobalCleanup]
    public void Stop() => _runtime.Dispose();

    [Benchmark]
    public void A_frame_with_300_objects() => _runtime.Step();
}
