namespace Verdanth;

/// <summary>
/// A button that a feature gives to a kind of building with `BuildingButtons.Add`: the address of its picture, the id of its caption, and
/// what a press does. Guides and tests find the button by `TextId`.
/// </summary>
public sealed record BuildingButton(string IconPath, [RowOf("StringUI")] string TextId, Action<Building> Press)
{
    /// <summary>Whether a building has the button now. Without this, every building has it that is not under construction.</summary>
    public Func<Building, bool> IsOffered { get; init; } = static building => !building.IsUnderConstruction;
}
