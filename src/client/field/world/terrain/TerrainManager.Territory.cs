using System.Numerics;

namespace Verdanth;

/// <summary>
/// Shows who holds the land that the camera sees, and draws coloured squares on the land while something is chosen or placed.
/// </summary>
public sealed partial class TerrainManager
{
    // How strongly land is tinted in its holder's colour, from 0 to 1.
    private const float TintStrength = 0.17f;

    // The borders of land are curves, drawn as this many straight lines on each side of a cell.
    private const int BorderPartsPerCell = 3;

    private readonly List<IFieldObjectTerritory> _visibleTerritories = [];
    private TerritoryGrid? _territoriesMap;
    private TerritoryPicture? _territoryPicture;
    private SceneObject? _areaObject;
    private EConstructionModeType _offLimitMode;

    public Territory.TerrainRenderMode RenderMode { get; set; }

    /// <summary>The colour index of each kingdom in a war of kingdoms. Whoever changes it calls `SetRenderUpdateFlag`.</summary>
    public Dictionary<int, int> KingdomColorIndices { get; } = [];

    private SceneObject? TerritoryParent => CurrentFieldChangeTerrainData?.Parents.Get(FieldTransform.EFlag.Territory)?.Owner;

    /// <summary>Returns the cell at this index; null outside the world, and in a field without territory.</summary>
    public Territory? GetOriginTerritory(TerritoryIndex index) =>
        Territory.IsValidIndex(index.x, index.y) ? _territoriesMap?[index.x, index.y] : null;

    public Territory? GetOriginTerritory(Vector2 position) => GetOriginTerritory(Territory.IndexAt(position));

    /// <summary>
    /// Returns the cell under a point, followed by those of its eight neighbours that a square of this radius around the point touches.
    /// </summary>
    public List<Territory> GetTerritories(Vector2 position, float radius)
    {
        var centre = Territory.IndexAt(position);
        var reach = Area.Around(position, new Vector2(radius * 2));
        List<Territory> cells = GetOriginTerritory(centre) is { } own ? [own] : [];
        for (var x = centre.x - 1; x <= centre.x + 1; x++)
        for (var y = centre.y - 1; y <= centre.y + 1; y++)
        {
            var index = new TerritoryIndex(x, y);
            var ground = Area.Around(MathUtil.SwizzleXY(Territory.GetWorldCoordFromIndex(x, y)), new Vector2(Territory.TerritoryCellSize));
            if (index != centre && ground.Overlaps(reach) && GetOriginTerritory(index) is { } cell)
                cells.Add(cell);
        }
        return cells;
    }

    /// <summary>
    /// Changes who holds one cell. For buildings, `AllianceBoundaryManager` is used instead, which also frees their land again.
    /// </summary>
    public void UpdateTerritory(in Territory cell) => _territoriesMap?.Set(cell);

    /// <summary>Repaints the land after its colours have changed. Changed cells are repainted without this call.</summary>
    public void SetRenderUpdateFlag() => _territoryPicture?.Repaint();

    /// <summary>The colour that a cell is drawn in.</summary>
    public Color GetTerritoryColor(Territory cell)
    {
        if (cell.IsTemporal)
            return Color.White;
        var holder = cell.OwnAllianceColor;
        if (RenderMode == Territory.TerrainRenderMode.Kingdom && KingdomColorIndices.TryGetValue(cell.OwnKingdomServerId, out var index))
            holder = AllianceUtil.GetSymbolMainColor(index);
        return TerritoryResource.Instance.GetTerritoryColor(cell.TerritoryMainState, holder);
    }

    /// <summary>
    /// Whether all buildings that the camera sees allow something to be placed on these cells. Every building is asked, even after a
    /// refusal, since each colours its own square by its answer.
    /// </summary>
    public bool CheckSettleable(IReadOnlyList<Territory> territories, EConstructionModeType mode)
    {
        var isAllowed = true;
        foreach (var owner in _visibleTerritories)
            isAllowed &= owner.CheckSettleable(territories, mode);
        return isAllowed;
    }

    public void RegiterTerritory(IFieldObjectTerritory fieldTerritory)
    {
        _visibleTerritories.Add(fieldTerritory);
        if (_offLimitMode != EConstructionModeType.None)
            fieldTerritory.ActivateOffLimitArea(_offLimitMode);
    }

    public void UnregisterTerritory(IFieldObjectTerritory fieldTerritory)
    {
        if (_offLimitMode != EConstructionModeType.None)
            fieldTerritory.DeactivateOffLimitArea();
        _visibleTerritories.Remove(fieldTerritory);
    }

    /// <summary>
    /// Colours the ground on which nothing can be placed in this mode: squares around buildings, also around those that the camera sees
    /// later, and rivers and mountains.
    /// </summary>
    public void ActivateOffLimit(EConstructionModeType constructionMode)
    {
        DeactivateOffLimit();
        _offLimitMode = constructionMode;
        if (constructionMode == EConstructionModeType.None)
            return;
        foreach (var owner in _visibleTerritories)
            owner.ActivateOffLimitArea(constructionMode);
        var isCity = constructionMode == EConstructionModeType.CityMove;
        NavigationBlockArea?.ShowArea(isCity ? EFieldObjectType.City : EFieldObjectType.AllianceBuilding);
    }

    public void DeactivateOffLimit()
    {
        if (_offLimitMode == EConstructionModeType.None)
            return;
        _offLimitMode = EConstructionModeType.None;
        foreach (var owner in _visibleTerritories)
            owner.DeactivateOffLimitArea();
        NavigationBlockArea?.HideArea();
    }

    /// <summary>
    /// Shows the land that a building would hold, and removes the last such preview. Cells that somebody holds already stay as they are.
    /// </summary>
    public void CreateTemporaryTerritory(IEnumerable<Territory> tempoaryTerritory) => _territoriesMap?.Preview(tempoaryTerritory);

    public void RemoveTemporaryTerritory() => _territoriesMap?.Preview([]);

    /// <summary>Removes the preview of a building's land, and the coloured square that `ShowArea` has drawn over it.</summary>
    public void ClearTemporaryTerritory()
    {
        HideArea();
        RemoveTemporaryTerritory();
    }

    /// <summary>Draws a coloured square over a building's land, and removes the last such square.</summary>
    public void ShowArea(
        TerritoryIndex centerIndex,
        int territorySize,
        long belongAllianceId,
        long buildingId,
        Color color,
        ETerritoryState territoryState,
        EConstructState constructState
    )
    {
        HideArea();
        if (TerritoryParent is not { } parent)
            return;
        var state = Territory.GetClientTerritoryMainState(belongAllianceId, buildingId, constructState, territoryState);
        _areaObject = TerritoryAreaTile.Make(parent, territorySize, TerritoryResource.Instance.GetTerritoryColor(state, color)).Owner;
        _areaObject.Position = Territory.GetWorldCoordFromIndex(centerIndex.x, centerIndex.y);
    }

    public void HideArea()
    {
        KeepInnerSquare(_areaObject);
        _areaObject = null;
    }

    /// <summary>
    /// Creates a coloured square for ground on which nothing can be placed. The caller sets its position, which is the square's middle, and
    /// removes it with `KeepInnerSquare`. Returns null when no map is shown.
    /// </summary>
    public SceneObject? GetInnerSquareForConstruction(int territorySize) =>
        TerritoryParent is { } parent
            ? TerritoryAreaTile.Make(parent, territorySize, TerritoryResource.Instance.NotCollisionAreaColor).Owner
            : null;

    public void KeepInnerSquare(SceneObject? square) => square.OrNull()?.Destroy();

    /// <summary>
    /// Colours a square around a building. `constructionAvailable` is true when what the player places lies outside the square.
    /// </summary>
    public void SetConstructionState(SceneObject? square, bool constructionAvailable)
    {
        var colours = TerritoryResource.Instance;
        if (square.OrNull()?.Find<TerritoryAreaTile>() is { } tile)
            tile.Color = constructionAvailable ? colours.NotCollisionAreaColor : colours.UnavailableAreaColor;
    }

    private void CreateTerritory()
    {
        if (!UseTerritory || TerritoryParent is not { } parent)
            return;
        _territoriesMap = new TerritoryGrid();
        _territoryPicture = new TerritoryPicture(_territoriesMap, parent, TintStrength, BorderPartsPerCell);
        AllianceBoundaryManager.Instance.UpdateTerritoryInfos();
    }

    private void RenderTerritory()
    {
        var camera = CameraManager.Instance;
        // Borders are hidden in a city that is seen from near: they would run through its streets.
        var isInCity = camera.CurrentViewCity.CurrentValue is not null && LODViewResource.IsVillageView(camera.CurrentLod);
        _territoryPicture?.Root.Active = !isInCity;
        if (!camera.IsFilterView && !isInCity)
            _territoryPicture?.Draw(camera.InjectionBoundRect, camera.DistanceFromViewPoint);
    }

    private void ReleaseTerritory()
    {
        DeactivateOffLimit();
        HideArea();
        _visibleTerritories.Clear();
        _territoryPicture?.Root.OrNull()?.Destroy();
        _territoryPicture = null;
        _territoriesMap = null;
    }
}
