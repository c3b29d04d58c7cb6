namespace Verdanth;

/// <summary>
/// Creates the components that draw map objects which the client itself has created. Each component exists only while the camera sees its
/// object.
/// </summary>
public sealed class FieldObjectCommonSpawner(QuadTree<FieldObjectCommon> quadTree) : QuadTreeSpawner<FieldObjectCommon>(quadTree)
{
    protected override long GetKey(FieldObjectCommon data) => data.ObjectId;

    protected override bool CanSpawnData(FieldObjectCommon data) => data.NeedToSpawn();

    protected override bool InternalSpawnObject(FieldObjectCommon data) =>
        !GameStarter.GameWillExit && data.SpawnComponent(FieldObjectCommon.EObjectSpawnReason.InOfViewSync);

    protected override void InternalDespawnObject(FieldObjectCommon data)
    {
        if (!GameStarter.GameWillExit)
            data.DespawnComponent(FieldObjectCommon.EObjectDespawnReason.OutOfViewSync);
    }
}
