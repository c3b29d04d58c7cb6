using System.Numerics;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>Holds the fog of the player's world and takes the server's word for it.</summary>
public sealed class FogManager : VanillaSingleton<FogManager>
{
    public FogData FogData { get; private set; } = new();

    /// <summary>These cells were fog a moment ago, and why they no longer are.</summary>
    public Signal<(IReadOnlyList<Vector2Int> Cells, EFogClearReason Reason)> OnCleared { get; } = new();

    /// <summary>The last of the fog has gone.</summary>
    public Signal OnFogAllCleared { get; } = new();

    /// <summary>Before the first message nobody knows of any fog.</summary>
    public bool IsKnown { get; private set; }

    public bool IsAreaVisible(Vector2 place, float radius) => !IsKnown || FogData.IsAreaVisible(place, radius);

    public void OnSC_FOG_FULL_DATA(SC_FOG_FULL_DATA message)
    {
        FogData.InitializeData(message);
        IsKnown = true;
        FieldObjectUpdater.Instance.OnNeedToFogCull();
    }

    public void OnSC_FOG_CLEAR_UNIT(SC_FOG_CLEAR_UNIT message)
    {
        var wasClear = FogData.IsAllCleared;
        var cleared = message
            .clearUnits.Where(static unit =>
                unit is { chunkIndex: >= 0, unitIndex: >= 0 and < FogData.FogServerUnitLength * FogData.FogServerUnitLength }
            )
            .Select(static unit => FogData.GetUnitIndex(unit.chunkIndex, unit.unitIndex))
            .Where(FogData.Uncover)
            .ToList();
        if (cleared.Count == 0)
            return;
        FieldObjectUpdater.Instance.OnNeedToFogCull();
        OnCleared.Raise((cleared, message.clearReason));
        if (!wasClear && FogData.IsAllCleared)
            OnFogAllCleared.Raise();
    }

    public static void OnSC_EXPLORE_FOG(SC_EXPLORE_FOG message)
    {
        if (message.clearImmediately)
            UIToastManager.Instance.ShowToast("FogExplorationImpossible");
    }

    public static void OnSC_EXPLORE_FOG_PROGRESS_FINISH(SC_EXPLORE_FOG_PROGRESS_FINISH message)
    {
        if (message.isClearImmediatly)
            UIToastManager.Instance.ShowToast("FogExplorationImmediatelyCompleteNotice");
        else
            UIToastManager.Instance.ShowToast("FogExplorationCompleteNotice");
    }

    /// <summary>
    /// The chronicle has lifted the whole fog, or the player visits another world. The next full message says what is left of it.
    /// </summary>
    public void FogClearFromChronicle()
    {
        FogData.IsChronicleFogClear = true;
        FieldObjectUpdater.Instance.OnNeedToFogCull();
    }
}
