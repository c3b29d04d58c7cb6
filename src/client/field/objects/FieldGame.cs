using System.Numerics;
using DataCenter;
using Engine;
using NetworkMessage;
using R3;

namespace Verdanth;

/// <summary>
/// What the objects of the map ask of views and screens, so that a test without either can answer with a class of its own. Everything
/// else is asked of the manager that knows it.
/// </summary>
public class FieldGame
{
    public static FieldGame Current
    {
        get => Runtime.Part<Run>().Game;
        set => Runtime.Part<Run>().Game = value;
    }

    private sealed class Run : RuntimePart
    {
        public FieldGame Game = new();
    }

    // Views.

    public virtual void Spawn(FieldObjectCommon one, FieldObjectCommon.EObjectSpawnReason reason) =>
        FieldObjectManager.Instance.Spawn(one, reason);

    public virtual void Despawn(FieldObjectCommon one, FieldObjectCommon.EObjectDespawnReason reason) =>
        FieldObjectManager.Instance.Despawn(one, reason);

    // The field that the player is in.

    public virtual bool CanSpawn(EFieldObjectDataType type) => Field?.CanSpawn(type) ?? false;

    public virtual bool CanControlMyTroop => Field?.CanControlMyTroop() ?? false;

    private static FieldStateMachineBase? Field => FieldManager.Instance.GetCurrFieldStateMachine();

    /// <summary>The fog has gone from there.</summary>
    public virtual bool IsAreaVisible(Vector2 place, float radius) => FogManager.Instance.FogData.IsAreaVisible(place, radius);

    // Fights, as they are shown.

    public virtual void BattleStarted(FieldObjectCommon one) => BattleManager.Instance.BattleStarted(one);

    public virtual void BattleChanged(FieldObjectCommon one) => BattleManager.Instance.BattleChanged(one);

    public virtual void BattleEnded(FieldObjectCommon one, FieldObjectCommon.BattleEndResult result) =>
        BattleManager.Instance.BattleEnded(one, result);

    /// <summary>One of the player's own has won or lost.</summary>
    public virtual void BattleResult(FieldObjectCommon one, bool isVictory)
    {
        SoundManager.Instance.OnBattleResult(isVictory);
        if (isVictory)
            BattleManager.Instance.BattleResultVictory(one);
        else
            BattleManager.Instance.BattleResultDefeat(one);
    }

    // Screens.

    public virtual void ShowToast([RowOf("UIToast")] string id, string? text = null) => NetworkRun.Current.Game.ShowToast(id, text);

    public virtual void ShowServerError(EResultCS code) => NetworkRun.Current.Game.ShowServerError(code);

    /// <summary>Lets the player put a troop together for the march, or sends the proposed one. Ends when that is done or given up.</summary>
    public virtual Task OrganizeTroop(MarchPlan plan) =>
        plan.IsAsProposed ? TroopDeparture.SendProposed(plan) : UIOrganizeTroopPopup.Open(plan);
}
