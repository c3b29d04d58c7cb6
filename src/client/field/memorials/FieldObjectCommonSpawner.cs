using NetworkMessage;

namespace Verdanth;

/// <summary>Creates views for map objects that the client has made itself, while the camera sees them.</summary>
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
