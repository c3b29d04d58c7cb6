using NetworkMessage;

namespace Verdanth;

/// <summary>A troop that a player leads, alone or as a rally. The own one that went out of sight selected or held is selected again.</summary>
public abstract class FieldObjectPlayerTroop : FieldObjectTroop
{
    private bool _wasSelected;

    public override bool SpawnComponent(EObjectSpawnReason reason)
    {
        if (!base.SpawnComponent(reason))
            return false;
        if (_wasSelected && CheckMine(true))
            FieldObjectTouchManager.Instance.SelectFieldObject(this);
        _wasSelected = false;
        return true;
    }

    public override void DespawnComponent(EObjectDespawnReason reason)
    {
        if (!IsComponentSpawned)
            return;
        _wasSelected = TroopManager.Instance.IsSelected(ObjectId) || TroopManager.Instance.IsGrabbed(ObjectId);
        base.DespawnComponent(reason);
    }

    public override void Clear(EDestroyReason reason)
    {
        base.Clear(reason);
        _wasSelected = false;
    }

    /// <summary>It leaves the map because it is back in the player's city.</summary>
    protected bool IsHome(EDestroyReason reason) =>
        reason == EDestroyReason.DeleteLatest
        && FieldObjectContextManager.Instance.IsGoneForGood
        && FieldObjectDataType == EFieldObjectDataType.Field
        && CheckMine(true);

    /// <summary>
    /// Says that it is home as soon as the first men are seen at the gate: its record may be there a little earlier. Answers in how many
    /// seconds that is. Nobody is told while the player is away in an adventure.
    /// </summary>
    protected float WelcomeHome()
    {
        var seconds = FieldObjectManager.Instance.GetFieldObject<Troop>(ViewId)?.FindSecondsToGate() ?? 0;
        if (seconds > 0)
            Util.DelayedCall(Welcome, seconds);
        else
            Welcome();
        return seconds;

        static void Welcome()
        {
            if (FieldGame.Current.CanSpawn(EFieldObjectDataType.Field))
                FieldGame.Current.ShowToast("FieldNotice_TroopsReturnCity");
        }
    }
}
