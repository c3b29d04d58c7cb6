using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>The block of fog that the player has chosen to explore.</summary>
public sealed partial class FogManager
{
    /// <summary>Null while none is chosen.</summary>
    public SelectFogIndexData? SelectedData { get; private set; }

    public Signal OnSelectionChanged { get; } = new();

    /// <summary>The toast that says why the block at a point cannot be explored; null when it can.</summary>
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

    /// <summary>Marks the block at a point and opens its panel.</summary>
    public void Select(Vector2 point)
    {
        Unselect();
        SelectedData = ScoutManager.GetBlockAt(point);
        VillageManager.Instance.MyVillageUnselect();
        OnSelectionChanged.Raise();
    }

    public void Unselect()
    {
        if (SelectedData is null)
            return;
        SelectedData = null;
        OnSelectionChanged.Raise();
    }
}
