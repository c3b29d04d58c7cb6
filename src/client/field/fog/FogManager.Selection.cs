using System.Numerics;

namespace Verdanth;

/// <summary>The block of fog that the player has chosen to explore.</summary>
public sealed partial class FogManager
{
    /// <summary>The block of fogged cells that the player has chosen to explore; null for none.</summary>
    public SelectFogIndexData? SelectedData { get; private set; }

    public Signal OnSelectionChanged { get; } = new();

    /// <summary>Returns the id of the toast that says why the block at a position cannot be explored; null when it can.</summary>
    public string? GetExplorationRefusal(Vector2 point)
    {
        var scouts = ScoutManager.Instance;
        if (ScoutManager.ObservationPost is null)
            return "Failed_NoneObservationPostInsideTheVillage";
        var block = ScoutManager.GetBlockAt(point);
        if (!FogData.CanExploration(block, MyCharacterContextManager.Instance.CityPosition))
            return "FailedFogExploration";
        return scouts.AlreadySelectFogExploration(block) ? "FailedFogExplorationAlreadySelect" : null;
    }

    /// <summary>
    /// Chooses the block of fogged cells at a position for exploring, and opens the panel that sends a scout there. If `scout` is null and
    /// the player has several scouts, the player chooses one in the panel.
    /// </summary>
    public void Select(Vector2 point, ScoutData? scout = null)
    {
        var block = Choose(point);
        VillageManager.Instance.MyVillageUnselect();
        UIManager.Instance.OpenLayerPopupAsync<UIFogExplorationLayerPopup>(
            "UIFogExplorationLayerPopup",
            popup => popup.SetData(block, scout)
        );
    }

    /// <summary>
    /// Chooses the block of fogged cells that is nearest to a position and can be explored. Called when the player has tapped too deep in
    /// the fog. The block stays chosen until the player selects something else.
    /// </summary>
    public void MarkNearest(Vector2 point)
    {
        var city = MyCharacterContextManager.Instance.CityPosition;
        if (FogData.FindNearestRim(point, city, ScoutManager.Instance.GetExploredCells()) is { } cell)
            Choose(FogData.CentreOf(cell));
    }

    /// <summary>Chooses the block of fogged cells at a position without opening its panel, until the returned token is disposed.</summary>
    public IDisposable Mark(Vector2 point)
    {
        var block = Choose(point);
        return R3.Disposable.Create(() => Unselect(block));
    }

    /// <summary>Cancels the player's choice of a block. If `block` is given, does so only if this block is still the chosen one.</summary>
    public void Unselect(SelectFogIndexData? block = null)
    {
        if (SelectedData is null || block is not null && block != SelectedData)
            return;
        SelectedData = null;
        OnSelectionChanged.Raise();
    }

    private SelectFogIndexData Choose(Vector2 point)
    {
        SelectedData = ScoutManager.GetBlockAt(point);
        OnSelectionChanged.Raise();
        return SelectedData;
    }
}
