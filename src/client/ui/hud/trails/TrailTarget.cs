namespace Verdanth;

/// <summary>What can fly to a place on the screen where it is counted or kept.</summary>
public enum ETrailTarget
{
    None,
    Food,
    Wood,
    Stone,
    Gold,
    Gem,
    CombatPower,
    Inventory,
    Commander,
    DecoKeep,
}

/// <summary>Marks a counter or a button: what the player gains of that kind flies here.</summary>
public sealed class TrailTarget : Component
{
    public ETrailTarget Kind;

    /// <summary>Shown in place of the marked button while a window covers that. Null for a counter, which is copied instead.</summary>
    public Sprite? Picture;

    /// <summary>Returns which counter a currency flies to; None when it has no counter.</summary>
    public static ETrailTarget KindOf(ECurrencyType type) =>
        type switch
        {
            ECurrencyType.Food => ETrailTarget.Food,
            ECurrencyType.Wood => ETrailTarget.Wood,
            ECurrencyType.Stone => ETrailTarget.Stone,
            ECurrencyType.Gold => ETrailTarget.Gold,
            ECurrencyType.Gem or ECurrencyType.Gem_Free => ETrailTarget.Gem,
            _ => ETrailTarget.None,
        };

    protected override void OnCreated() => TrailEffectManager.Instance.AddTarget(this);

    protected override void OnDestroyed() => TrailEffectManager.Instance.RemoveTarget(this);
}
