using System.Numerics;

namespace Verdanth;

/// <summary>
/// Draws an object that troops can stay in, such as a city or a gather point. A tap on it selects the player's own troop there, if there is
/// one.
/// </summary>
public abstract class FieldObjectStayable : FieldObjectBase
{
    public override bool DoesOccludeDeco => true;

    protected override bool MorphsIntoIcon => true;

    protected override float Size =>
        FieldObjectResource.Instance.SizeByDistance.At(CameraManager.Instance.DistanceFromViewPoint) * MorphScale;

    /// <summary>Returns the gate through which troops enter and leave. `ahead` is the direction in which they leave.</summary>
    public virtual Gateway FindGate(Vector2 ahead)
    {
        var gate = GetWorldPosition() + FindWayOut(GetWorldPosition(), ahead, Vector2.Zero);
        return new Gateway(gate, gate);
    }

    public override IInputProcessable? CreateProxy() =>
        FieldObjectData is IFieldObjectStayable place && place.GetStayMyTroops().FirstOrDefault() is { } troop ? troop : base.CreateProxy();
}
