using NetworkMessage;

namespace Verdanth;

/// <summary>What sounds, and the kinds of soldiers that make the sound together. Equal whatever order they were told in.</summary>
public readonly record struct UnitCategories(EUnitSoundCategory SoundCategory, int Units)
{
    public static UnitCategories Create(IEnumerable<EUnitCategory> units, EUnitSoundCategory category) =>
        new(category, units.Aggregate(0, static (all, unit) => all | 1 << (int)unit));
}
