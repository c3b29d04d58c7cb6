/*
 * Prepares the map for tests of field objects and replaces the game's display by one that keeps
 * records. The constructor sets the current field and loads the settings before it switches the
 * camera to the kingdom. Tests then move the camera with Look and read from Field what was shown
 * or reported.
 */
using System.Numerics;
using Engine;
using NetworkMessage;

namespace Verdanth.Tests;

/// <summary>A test of the map after the login. The camera looks at it from 600 units away.</summary>
public abstract class MapTest : NetworkTest
{
    protected readonly TestField Field = new();

    protected MapTest()
    {
        FieldGame.Current = Field;
        Assets.Get<CameraSettingResource>(nameof(CameraSettingResource)).Value!.Initialize();
        Assets.Get<LODViewResource>(nameof(LODViewResource)).Value!.Initialize();
        // Neighbours teleport by themselves, and the duration of that effect is among these settings.
        Assets.Get<FieldObjectResource>(nameof(FieldObjectResource)).Value!.Initialize();
        Camera.ChangeField(new FieldChangeCameraDataBase(EClientFieldType.Kingdom, isExistMyCity: true, useMapSync: true));
        // The value is dropped; only the access to the instance matters here.
        _ = Objects;
    }

    protected static FieldObjectContextManager Objects => FieldObjectContextManager.Instance;
    protected static CameraManager Camera => CameraManager.Instance;
    protected static MyCharacterContextManager Me => MyCharacterContextManager.Instance;

    /// <summary>
    /// Jumps there without a flight, then runs some frames so that the map can react before the
    /// caller goes on.
    /// </summary>
    protected void Look(Vector2 place)
    {
        Camera.SetViewPointOnField(place, teleport: true);
        Runtime.Step(10);
    }

    protected sealed class TestField : FieldGame
    {
        public readonly HashSet<FieldObjectCommon> Shown = [];
        public readonly List<string> Toasts = [];
        /// <summary>
        /// Does nothing unless a test replaces it, which must happen before the march is ordered.
        /// </summary>
        public Func<MarchPlan, Task> Organize = _ => Task.CompletedTask;

        public override void Spawn(FieldObjectCommon one, FieldObjectCommon.EObjectSpawnReason reason) => Shown.Add(one);

        public override void Despawn(FieldObjectCommon one, FieldObjectCommon.EObjectDespawnReason reason) => Shown.Remove(one);

        public override void ShowToast(string id, string? text = null) => Toasts.Add(id);

        /// <summary>
        /// Goes into the same list as the toasts, so a test that compares Toasts also notices an
        /// unexpected server error.
        /// </summary>
        public override void ShowServerError(EResultCS code) => Toasts.Add(code.ToString());

        public override Task OrganizeTroop(MarchPlan plan) => Organize(plan);
    }
}
