namespace Verdanth;

/// <summary>The view of a place that troops can stay in. Fingers mean the player's own troop there, if there is one.</summary>
public abstract class FieldObjectStayable : FieldObjectBase
{
    public override bool DoesOccludeDeco => true;

    protected override bool PassesIntoIcon => true;

    protected override float Size =>
        FieldObjectResource.Instance.SizeByDistance.At(CameraManager.Instance.DistanceFromViewPoint) * Unfolded;

    public override IInputProcessable? CreateProxy() =>
        FieldObjectData is IFieldObjectStayable place && place.GetStayMyTroops().FirstOrDefault() is { } troop ? troop : base.CreateProxy();
}
