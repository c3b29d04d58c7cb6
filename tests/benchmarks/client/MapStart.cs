/*
 * Prepares what the map benchmarks share. LookAt starts a runtime, enters the kingdom field and
 * places the camera; Troop builds the records of standing or marching troops. The caller owns the
 * returned runtime and has to dispose of it.
 */
using System.Numerics;
using DataCenter;
using Engine;
using NetworkMessage;
using Verdanth;

namespace Tests.Benchmarks;

/// <summary>A run that shows the empty map.</summary>
internal static class MapStart
{
    public static Runtime LookAt(Vector2 place, float distance)
    {
        DataTables.Load(Path.Combine(Game.ContentFolder, "data"));
        var runtime = Runtime.Start(new RuntimeOptions { HeldClock = true, ContentFolder = Game.ContentFolder });
        GameStarter.GameState = GameStarter.EGameState.Ingame;
        // Each settings file name, without its extension, is the key of an asset. A name that
        // yields no value is skipped.
        foreach (var file in Directory.GetFiles(Path.Combine(Game.ContentFolder, "settings")))
            Assets.Get<AssetSingletonBase>(Path.GetFileNameWithoutExtension(file)).Value?.Initialize();
        FieldManager.Instance.Enter(FieldManager.FieldEntryData.CreateEntryParam(1, EClientFieldType.Kingdom));
        // Only reading the property matters here; the value itself is dropped.
        _ = UIFloatingManager.Instance;
        FogManager.Instance.FogClearFromChronicle();
        // The camera is placed after the field is entered, and teleport is set for this first
        // placement.
        CameraManager.Instance.SetViewPointOnField(place, teleport: true);
        CameraManager.Instance.DistanceFromViewPoint = distance;
        return runtime;
    }

    /// <summary>A troop that stands at its place, or with a speed marches east for as long as any run lasts.</summary>
    public static TroopData Troop(Vector2 place, float speed) =>
        new()
        {
            soldierData = [],
            targetRelationData = new(),
            moveData =
                speed == 0
                    ? new() { path = [place] }
                    : new()
                    {
                        state = EMoveState.Move,
                        path = [place, place + new Vector2(1e6f, 0)],
                        pathIndex = 1,
                        speed = speed,
                    },
        };
}
