namespace Verdanth;

/// <summary>What the player is placing on the map.</summary>
public enum EConstructionModeType
{
    None,
    AllianceBuilding,
    CityMove,
}

/// <summary>A building that holds land, and may keep others from settling near it.</summary>
public interface IFieldObjectTerritory
{
    /// <summary>Whether what the player is placing may cover these cells.</summary>
    bool CheckSettleable(IReadOnlyList<Territory> territories, EConstructionModeType mode);

    /// <summary>Shows the square around the building in which nothing may be placed in this mode.</summary>
    void ActivateOffLimitArea(EConstructionModeType mode);

    void DeactivateOffLimitArea();
}
