using System.Numerics;

namespace Verdanth;

/// <summary>Keeps which parts of the player's world are under fog, as the server's messages say.</summary>
public sealed partial class FogManager : ComponentSingleton<FogManager>
{
    // A lifetime for each of the player's troops, by the troop's id. The troop sees the land around it until its lifetime ends.
    private readonly Dictionary<long, Lifetime> _visionOfTroops = [];

    public FogData FogData { get; } = new();

    /// <summary>The layer of clouds in the scene; null until the server has sent the fog.</summary>
    public Fog? View { get; private set; }

    /// <summary>Raised when the whole grid has changed: the server has sent all of it, or the fog was lifted.</summary>
    public Signal OnReplaced { get; } = new();

    /// <summary>Raised with the cells that have just been uncovered, and the reason.</summary>
    public Signal<(IReadOnlyList<Vector2Int> Cells, EFogClearReason Reason)> OnCleared { get; } = new();

    /// <summary>
    /// A mail in the game can uncover land. This is raised when the fog there has faded away, and the player can tap again.
    /// </summary>
    public Signal OnFogBlendEnded { get; } = new();

    /// <summary>Raised when the last fog of the world has been removed, and when fog comes back.</summary>
    public Signal OnFogAllCleared { get; } = new();

    public void OnSC_FOG_FULL_DATA(SC_FOG_FULL_DATA message)
    {
        if (!FogData.IsSound(message))
        {
            Log.Warning($"{nameof(SC_FOG_FULL_DATA)} is damaged: the fog stays as it is");
            return;
        }
        var wasClear = FogData.IsAllCleared;
        FogData.InitializeData(message);
        FogData.IsChronicleFogClear = ChronicleManager.Instance.CheckChronicleFogClear();
        OnReplaced.Raise();
        GenerateSceneObject();
        AnnounceChange(wasClear);
    }

    public void OnSC_FOG_CLEAR_UNIT(SC_FOG_CLEAR_UNIT message)
    {
        var wasClear = FogData.IsAllCleared;
        var cleared = new List<Vector2Int>();
        foreach (var unit in message.clearUnits)
        {
            var cell = FogData.GetUnitIndex(unit.chunkIndex, unit.unitIndex);
            if (unit is { chunkIndex: >= 0, unitIndex: >= 0 and < FogData.Units } && FogData.Uncover(cell))
                cleared.Add(cell);
        }
        if (cleared.Count > 0)
            OnCleared.Raise((cleared, message.clearReason));
        else if (message.clearReason == EFogClearReason.Mail)
            OnFogBlendEnded.Raise();
        AnnounceChange(wasClear);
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
    /// Removes all fog, because a stage of the chronicle event does so or because the player leaves for another world. The next
    /// `SC_FOG_FULL_DATA` says where there is fog again.
    /// </summary>
    public void FogClearFromChronicle()
    {
        Unselect();
        var wasClear = FogData.IsAllCleared;
        FogData.IsChronicleFogClear = true;
        OnReplaced.Raise();
        AnnounceChange(wasClear);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        TroopManager.Instance.OnMyTroopSpawned.AddListener(GiveVision).EndWith(Life);
        TroopManager.Instance.OnTroopDespawned.AddListener(TakeVision).EndWith(Life);
        foreach (var troop in TroopManager.Instance.GetPlayerTroops(bWithScoutTroop: true))
            GiveVision(troop);
    }

    public override void OnWillExit()
    {
        base.OnWillExit();
        View.OrNull()?.Owner.Destroy();
    }

    private void GenerateSceneObject()
    {
        if (View.IsAlive() || !FogResource.TryGetInstance(out var resource))
            return;
        var parent = FieldTransformManager.Instance.MainField.Get(FieldTransform.EFlag.Fog)?.Owner;
        View = ObjectPool.Take(resource.FogTemplate, parent)?.Find<Fog>();
        View?.InitializeData();
    }

    private void AnnounceChange(bool wasClear)
    {
        FieldObjectUpdater.Instance.OnNeedToFogCull();
        if (wasClear != FogData.IsAllCleared)
            OnFogAllCleared.Raise();
    }

    private void GiveVision(FieldObjectTroop troop)
    {
        TakeVision(troop);
        if (troop.FieldObjectDataType != EFieldObjectDataType.Field)
            return;
        var seeing = new Lifetime();
        _visionOfTroops[troop.ObjectId] = seeing;
        var vision = new FieldObjectVisionGroupData(FogData, troop.FieldObjectType, troop.GetWorldPosition()).EndWith(seeing);
        troop.OnPositionChanged.Listen(seeing, vision.UpdatePosition);
    }

    private void TakeVision(FieldObjectTroop troop)
    {
        if (_visionOfTroops.Remove(troop.ObjectId, out var seeing))
            seeing.Dispose();
    }
}
