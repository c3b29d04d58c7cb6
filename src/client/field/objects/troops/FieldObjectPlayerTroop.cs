namespace Verdanth;

/// <summary>
/// A player's troop or the army of a rally. If a selected troop of this player is no longer drawn, it is selected again as soon as it is
/// drawn again. After a stay in another object, it is selected again only if its selection has not ended meanwhile.
/// </summary>
public abstract class FieldObjectPlayerTroop : FieldObjectTroop
{
    private bool _wasSelected;
    private bool _hasStayed;

    public override bool SpawnComponent(EObjectSpawnReason reason)
    {
        if (!base.SpawnComponent(reason))
            return false;
        if (_wasSelected && CheckMine(true) && (!_hasStayed || FieldObjectTouchManager.Instance.LatestSelected == this))
            FieldObjectTouchManager.Instance.SelectFieldObject(this);
        _wasSelected = false;
        return true;
    }

    public override void DespawnComponent(EObjectDespawnReason reason)
    {
        if (!IsComponentSpawned)
            return;
        _wasSelected = TroopManager.Instance.IsSelected(ObjectId) || TroopManager.Instance.IsGrabbed(ObjectId);
        _hasStayed = reason == EObjectDespawnReason.Stayed;
        base.DespawnComponent(reason);
    }

    public override void Clear(EDestroyReason reason)
    {
        base.Clear(reason);
        _wasSelected = false;
    }

    /// <summary>Whether the troop is removed because it has come back to the player's city.</summary>
    protected bool IsHome(EDestroyReason reason) =>
        reason == EDestroyReason.DeleteLatest
        && FieldObjectContextManager.Instance.IsGoneForGood
        && FieldObjectDataType == EFieldObjectDataType.Field
        && CheckMine(true);

    /// <summary>
    /// Shows the toast that a troop is home as soon as its first figures reach the city's gate. This may be a little after the server's
    /// message. Returns the seconds until then. No toast is shown while the player is in an adventure.
    /// </summary>
    protected float ShowHomeToast()
    {
        var seconds = FieldObjectManager.Instance.GetFieldObject<Troop>(ViewId)?.FindSecondsToGate() ?? 0;
        if (seconds > 0)
            Util.DelayedCall(Show, seconds);
        else
            Show();
        return seconds;

        static void Show()
        {
            if (FieldGame.Current.CanSpawn(EFieldObjectDataType.Field))
                FieldGame.Current.ShowToast("FieldNotice_TroopsReturnCity");
        }
    }
}
