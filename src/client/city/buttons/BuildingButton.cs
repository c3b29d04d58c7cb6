using Engine;

namespace Verdanth;

/// <summary>
/// A button that a feature gives to a kind of building with `BuildingButtons.Add`: the address of its picture, what it is called, and what a
/// press does. By its text's id guides and tests find it.
/// </summary>
public sealed record BuildingButton(string IconPath, [RowOf("StringUI")] string TextId, Action<Building> Press)
{
    /// <summary>It is there only while this holds.</summary>
    public Func<Building, bool> IsOffered { get; init; } = static building => !building.IsUnderConstruction;
}
