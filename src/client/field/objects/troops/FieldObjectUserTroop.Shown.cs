namespace Verdanth;

/// <summary>
/// What the troop bar and lists show of a player's troop, and how the component that draws the troop is created and removed.
/// </summary>
public sealed partial class FieldObjectUserTroop
{
    /// <summary>Estimates how much one of the player's own troops has gathered. It runs only while the troop gathers.</summary>
    public FieldObjectGatherUpdater GatherUpdater { get; } = new();

    public override IEnumerable<(ECurrencyType Type, long Amount)> GetCargo() =>
        LoadedResources.Select(static one => (one.currencyType, one.amount));

    public override TimeSpan GetTimeLeft()
    {
        var until = GatherUpdater.IsGathering ? GatherUpdater.Data?.gatherData.endTime : null;
        if (IsStay && RallyManager.Instance.GetRallyInfoFromTroopObjectId(ObjectId) is { } rally)
            until = rally.StateEndTime;
        if (until is not { } end)
            return base.GetTimeLeft();
        return end > TimeUtil.Now ? end - TimeUtil.Now : TimeSpan.Zero;
    }

    public override string GetStateText()
    {
        if (RallyManager.Instance.GetRallyInfoFromTroopObjectId(ObjectId) is { } rally)
            return DataCenter.StringTable.GetUIString(IsStay ? $"TroopInRally_{rally.State}" : "TroopInRally_Following") ?? "";
        // In an adventure a troop may stand still for long, so its text says that it waits for orders.
        return this is { FieldObjectDataType: EFieldObjectDataType.InstanceDungeon, CurrentTroopState: TroopState.Holding }
            ? StringUtil.FormatUI("Adventure_TroopWaiting")
            : base.GetStateText();
    }

    /// <summary>Returns the troop's icon. For a troop inside a rally it shows what the rally does.</summary>
    public override Sprite? GetStateIcon() =>
        (IsStay ? RallyManager.Instance.GetRallyInfoFromTroopObjectId(ObjectId)?.State : null) switch
        {
            ERallyStateType.Move => TroopResource.Instance.FindStateIcon(TroopState.Moving),
            ERallyStateType.Battle => TroopResource.Instance.FindStateIcon(TroopState.Attacking),
            _ => base.GetStateIcon(),
        };

    public override ICameraFocusable? GetCameraFollowingTarget()
    {
        if (!IsStay)
            return this;
        return RallyManager.Instance.GetRallyInfoFromTroopObjectId(ObjectId) ?? UserTroopTarget as ICameraFocusable;
    }

    public override void DespawnComponent(EObjectDespawnReason reason)
    {
        if (IsComponentSpawned && IsFallenInDungeon(reason))
            Defeat();
        base.DespawnComponent(reason);
    }

    protected override void StayAtChanged(long previous, long current)
    {
        FollowGathering();
        base.StayAtChanged(previous, current);
    }

    /// <summary>Fetches from the server how much one of the player's own troops has gathered, if it is gathering.</summary>
    public void FollowGathering()
    {
        GatherUpdater.Reset();
        if (IsStay && CharacterId == MyCharacterContextManager.Instance.CharacterId && UserTroopTarget is IFieldObjectGather)
            GatherUpdater.Follow(StayingInfo.StayAt);
    }
}
