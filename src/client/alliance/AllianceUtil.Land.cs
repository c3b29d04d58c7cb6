using DataCenter;

namespace Verdanth;

/// <summary>The colours of alliances, and the land shown around the preview of a building.</summary>
public static partial class AllianceUtil
{
    /// <summary>Returns white when no colour has this number.</summary>
    public static Color GetSymbolMainColor(int index) =>
        Color.TryParse(DataContext.Tables.ColorSetting.GetColorNode(index)?.Color, out var colour) ? colour : Color.White;

    /// <summary>Makes the cells of land around a building's preview, for `TerrainManager.CreateTemporaryTerritory`.</summary>
    public static List<Territory> CreateTempoaryTerritory(
        TerritoryIndex centerIndex,
        int territorySize,
        long allianceId,
        long objectId,
        ETerritoryState state,
        EConstructState constructState,
        Color color,
        int colorIndex
    ) =>
        [
            .. TerritoryUtil
                .GenerateIndicesOfTerritory(centerIndex, territorySize)
                .Select(index => new Territory(index)
                {
                    IsTemporal = true,
                    OwnAllianceId = allianceId,
                    OwnAllianceBuildingId = objectId,
                    State = state,
                    ConstructState = constructState,
                    OwnAllianceColor = color,
                    OwnAllianceColorIndex = colorIndex,
                }),
        ];
}
