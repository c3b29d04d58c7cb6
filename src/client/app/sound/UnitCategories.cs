namespace Verdanth;

/// <summary>
/// A kind of sound, and the kinds of soldiers that make it together. `Units` has a bit for each kind, so their order makes no difference.
/// </summary>
public readonly record struct UnitCategories(EUnitSoundCategory SoundCategory, int Units)
{
    public static UnitCategories Create(IEnumerable<EUnitCategory> units, EUnitSoundCategory category) =>
        new(category, units.Aggregate(0, static (all, unit) => all | 1 << (int)unit));
}
