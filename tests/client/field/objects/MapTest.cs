using System.Numerics;
using Engine;
using NetworkMessage;

namespace Verdanth.Tests;

/// The map as a player has it after the login, with a camera that the test moves.
public abstract class MapTest : NetworkTest
{
    protected readonly TestField Field = new();

    protected MapTest() => FieldGame.Current = Field;

    protected static FieldObjectContextManager Objects => FieldObjectContextManager.Instance;
    protected static MyCharacterContextManager Me => MyCharacterContextManager.Instance;

    protected void Look(Vector2 place)
    {
        Field.ViewPoint = place;
        Objects.ResyncObject();
        Runtime.Step(10);
    }

    protected sealed class TestField : FieldGame
    {
        public Vector2? ViewPoint;
        public readonly HashSet<FieldObjectCommon> Shown = [];
        public readonly List<string> Toasts = [];
        public Func<MarchPlan, Task> Organize = _ => Task.CompletedTask;

        public override Vector2 ViewPointOnField => ViewPoint ?? base.ViewPointOnField;
        public override bool IsInSight(Vector2 place) => Vector2.Distance(place, ViewPointOnField) < 100;
        public override void Spawn(FieldObjectCommon one, FieldObjectCommon.EObjectSpawnReason reason) => Shown.Add(one);
        public override void Despawn(FieldObjectCommon one, FieldObjectCommon.EObjectDespawnReason reason) => Shown.Remove(one);
        public override void ShowToast(string id, string? text = null) => Toasts.Add(id);
        public override void ShowServerError(EResultCS code) => Toasts.Add(code.ToString());
        public override Task OrganizeTroop(MarchPlan plan) => Organize(plan);
    }
}
