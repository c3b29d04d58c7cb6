using System.Numerics;

namespace Verdanth;

/// <summary>
/// The one figure of a scout or a carriage. It is the same at all zoom levels with figures, even when the player wants simple troops.
/// </summary>
public sealed class TroopAppearanceSingle(ITroopDataProvider provider, string? animationKey) : TroopAppearance(provider)
{
    public override void Initialize(FieldObjectTroop troop, int? fadeIn)
    {
        if (!string.IsNullOrEmpty(animationKey))
            SpawnTrooper(animationKey, fadeIn).SetLocalPosition(Vector2.Zero, immediate: true);
    }
}
