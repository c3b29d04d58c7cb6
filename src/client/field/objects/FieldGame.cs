using System.Numerics;
using DataCenter;
using R3;

namespace Verdanth;

/// <summary>
/// Everything that map objects need from the rest of the client: components that draw them, fights, toasts and windows. Tests replace it
/// with a class of their own, so that map objects work without a screen.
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

    // The methods below create and remove the components that draw objects.

    public virtual void Spawn(FieldObjectCommon one, FieldObjectCommon.EObjectSpawnReason reason) =>
        FieldObjectManager.Instance.Spawn(one, reason);

    public virtual void Despawn(FieldObjectCommon one, FieldObjectCommon.EObjectDespawnReason reason) =>
        FieldObjectManager.Instance.Despawn(one, reason);

    // The members below tell what is possible on the map that is loaded now, such as the world's or an adventure's.

    public virtual bool CanSpawn(EFieldObjectDataType type) => Field?.CanSpawn(type) ?? false;

    public virtual bool CanControlMyTroop => Field?.CanControlMyTroop() ?? false;

    private static FieldStateMachineBase? Field => FieldManager.Instance.GetCurrFieldStateMachine();

    /// <summary>
    /// Whether the fog lets the player see an object at the position. `radius` is the object's, and only matters while fog near it is
    /// fading.
    /// </summary>
    public virtual bool IsAreaVisible(Vector2 place, float radius) => FogManager.Instance.FogData.IsAreaVisible(place, radius);

    // The methods below report fights to `BattleManager`, which shows them.

    public virtual void BattleStarted(FieldObjectCommon one) => BattleManager.Instance.BattleStarted(one);

    public virtual void BattleChanged(FieldObjectCommon one) => BattleManager.Instance.BattleChanged(one);

    public virtual void BattleEnded(FieldObjectCommon one, FieldObjectCommon.BattleEndResult result) =>
        BattleManager.Instance.BattleEnded(one, result);

    /// <summary>
    /// Plays the sound and the effect of a victory or defeat of one of the player's own troops. A fight on the world's map is not heard
    /// during an adventure.
    /// </summary>
    public virtual void BattleResult(FieldObjectCommon one, bool isVictory)
    {
        if (CanSpawn(one.FieldObjectDataType))
            SoundManager.Instance.OnBattleResult(isVictory);
        if (isVictory)
            BattleManager.Instance.BattleResultVictory(one);
        else
            BattleManager.Instance.BattleResultDefeat(one);
    }

    // The methods below show toasts and windows.

    public virtual void ShowToast([RowOf("UIToast")] string id, string? text = null) => NetworkRun.Current.Game.ShowToast(id, text);

    public virtual void ShowServerError(EResultCS code) => NetworkRun.Current.Game.ShowServerError(code);

    /// <summary>
    /// Opens the window in which the player forms a troop for the march, or sends the proposed troop at once. The task ends when the troop
    /// is sent or the player gives up.
    /// </summary>
    public virtual Task OrganizeTroop(MarchPlan plan) =>
        plan.IsAsProposed ? TroopDeparture.SendProposed(plan) : UIOrganizeTroopPopup.Open(plan);
}
