using System.Numerics;

namespace Verdanth;

/// <summary>A scout or a carriage. It is drawn as one figure at every zoom level, even when the player wants simple troops.</summary>
public sealed class TroopAppearanceSingle(ITroopDataProvider provider, string? animationKey) : TroopAppearance(provider)
{
    public override void Initialize(FieldObjectTroop troop, int? fadeIn)
    {
        if (!string.IsNullOrEmpty(animationKey))
            SpawnTrooper(animationKey, fadeIn).SetLocalPosition(Vector2.Zero, immediate: true);
    }
}
