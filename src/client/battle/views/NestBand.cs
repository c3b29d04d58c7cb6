using System.Numerics;
using DataCenter;

namespace Verdanth;

/// <summary>The view of the monsters of a nest. They come out of its mouth to fight, and go back into it.</summary>
public sealed class NestBand : MonsterTroop
{
    public override EAppearanceType GetAppearanceType() => EAppearanceType.Default;

    /// <summary>Null, since beasts carry no banner.</summary>
    public override string? GetBannerManAnimationKey() => null;

    protected override Gateway? FindGate(FieldObjectTroop troop) =>
        troop is FieldObjectNestBand { Nest.Position: var nest } ? new Gateway(nest, nest) : null;

    protected override Gateway? FindEntrance() => TroopObjectData is { } troop ? FindGate(troop) : null;
}
