using Engine;
using NetworkMessage;

namespace Verdanth;

/// What is counted somewhere on the screen.
public enum ETrailTarget { None, Food, Wood, Stone, Gold, Gem, CombatPower, Inventory, Commander, DecoKeep }

/// On the interface that counts something: what the player gains of it flies here.
public sealed class TrailTarget : Component
{
    public ETrailTarget Kind;

    /// None for currencies that have no counter.
    public static ETrailTarget KindOf(ECurrencyType type) => type switch
    {
        ECurrencyType.Food => ETrailTarget.Food,
        ECurrencyType.Wood => ETrailTarget.Wood,
        ECurrencyType.Stone => ETrailTarget.Stone,
        ECurrencyType.Gold => ETrailTarget.Gold,
        ECurrencyType.Gem or ECurrencyType.Gem_Free => ETrailTarget.Gem,
        _ => ETrailTarget.None,
    };

    protected override void OnCreated() => TrailEffectManager.Instance.AddTarget(this);

    protected override void OnDestroyed() => TrailEffectManager.Instance?.RemoveTarget(this);
}
