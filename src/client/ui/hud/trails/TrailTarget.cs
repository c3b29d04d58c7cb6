using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>What is counted somewhere on the screen.</summary>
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

/// <summary>On the interface that counts something: what the player gains of it flies here.</summary>
public sealed class TrailTarget : Component
{
    public ETrailTarget Kind;

    /// <summary>What is seen of it while a window lies over it. A counter needs none.</summary>
    public Sprite? Picture;

    /// <summary>None for currencies that have no counter.</summary>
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
