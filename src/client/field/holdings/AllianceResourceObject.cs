using System.Numerics;

namespace Verdanth;

/// <summary>Draws an alliance's resource field on the map.</summary>
public sealed class AllianceResourceObject : PlaceView
{
    public override void Initialize(FieldObjectCommon data, FieldObjectCommon.EObjectSpawnReason reason)
    {
        base.Initialize(data, reason);
        // The alliance may have chosen another colour.
        (data as FieldObjectAllianceResource)?.OnUpdate.Listen(Use, _ => Recolor());
    }

    /// <summary>
    /// If another object, such as a troop, stands on the resource field, a touch goes to that object and not to the resource field.
    /// </summary>
    public override float GetPickPriority(Vector2 fieldPoint) => float.MaxValue;
}
