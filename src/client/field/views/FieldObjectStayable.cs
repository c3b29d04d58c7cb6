using System.Numerics;

namespace Verdanth;

/// <summary>The view of a place that troops can stay in. Fingers mean the player's own troop there, if there is one.</summary>
public abstract class FieldObjectStayable : FieldObjectBase
{
    public override bool DoesOccludeDeco => true;

    protected override bool PassesIntoIcon => true;

    protected override float Size =>
        FieldObjectResource.Instance.SizeByDistance.At(CameraManager.Instance.DistanceFromViewPoint) * Unfolded;

    /// <summary>Where troops go in, and come out to march in this direction.</summary>
    public virtual Gateway FindGate(Vector2 ahead)
    {
        var gate = GetWorldPosition() + FindWayOut(GetWorldPosition(), ahead, Vector2.Zero);
        return new Gateway(gate, gate);
    }

    public override IInputProcessable? CreateProxy() =>
        FieldObjectData is IFieldObjectStayable place && place.GetStayMyTroops().FirstOrDefault() is { } troop ? troop : base.CreateProxy();
}
