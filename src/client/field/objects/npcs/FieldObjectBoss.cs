namespace Verdanth;

/// <summary>A single giant monster. A tap opens its panel, and troops that are dropped on it attack it.</summary>
public abstract class FieldObjectBoss : FieldObjectTroop
{
    protected override bool ShouldBeOccludedByFog => true;
    protected override bool ShowsPath => false;

    public override bool IsCancellableSelectionWhenTouchBegin() => true;

    public override bool CanGrab() => false;

    protected internal override bool OnDropInner(IReadOnlyList<IInputVisualizableProxy> grab)
    {
        if (grab.FirstOrDefault() is FieldObjectUserTroop)
            SendTroops(grab);
        else
            MarchHere(ETargetType.Action);
        return true;
    }
}
