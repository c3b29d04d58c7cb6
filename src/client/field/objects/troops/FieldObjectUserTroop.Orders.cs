using DataCenter;

namespace Verdanth;

/// <summary>
/// Sends the troop to a target that the player has chosen. Each kind of target has checks of its own, which tell the player why they
/// refuse.
/// </summary>
public sealed partial class FieldObjectUserTroop
{
    /// <summary>Whether the troop cannot carry any more of the resource that is gathered at the point.</summary>
    public bool IsFullFor(FieldObjectGatherable point) =>
        MaxLoadage - GetLoadedCurrencyCountByLoadRatio(1) < (point.DataNode?.CurrencyLoad ?? 1);

    public void ProcessRequestMoveWithConditionCheck(IFieldObject target)
    {
        var move = MakeMoveOrder(target, null);
        switch (target)
        {
            case FieldObjectGatherable { CanGather: true } point when IsFullFor(point):
                FieldGame.Current.ShowToast("FullOfLoadage");
                break;
            case FieldObjectGatherable { CanGather: true } point:
                NotifyGatherObjectToServer(point).Forget();
                break;
            case FieldObjectGatherable:
                move();
                break;
            case FieldObjectStayableBase place when place.IsMineOrAlly():
                place.TryToMoveToAlliance([this], move).Forget();
                break;
            case FieldObjectStayableBase place:
                place.TryToMoveToOpponentOrEnemy(move, isRally: false).Forget();
                break;
            case FieldObjectNpcTroop monster:
                if (!UIItemUsePopupHelper.OpenCurrencyChargePopup("ActionPoint", CalcCorrectNeedActionPoint(monster)))
                    move();
                break;
            default:
                move();
                break;
        }
    }

    private async Task NotifyGatherObjectToServer(FieldObjectGatherable point)
    {
        var move = MakeMoveOrder(point, FieldObjectPathUtil.MoveCameraToClosestPass);
        var research = DataContext.Tables.ResearchLevel.GetDataNode(point.DataNode?.GatherConditionNode?.ConditionLevelId ?? "");
        var reply = await FieldObjectPathUtil.RequestGather(point.ObjectId, FieldObjectPathUtil.MoveCameraToClosestPass);
        switch (reply?.result)
        {
            case null or EResultCS.FailedActionNoPass:
                break;
            case EResultCS.Success:
                move();
                break;
            case EResultCS.FailedTroopGatherNeedsResearch:
                if (research is not null)
                    UIManager.Instance.ShowServerError(reply.result, StringTable.GetResearchNameString(research.ResearchId) ?? "");
                break;
            default:
                FieldGame.Current.ShowServerError(reply.result);
                break;
        }
    }

    // Returns the order to march. For some targets, the order runs only after the server has answered whether the troop may go there. By
    // then the troop or the target may have left the map, and its instance may be in use for another object, so the order checks the ids
    // first.
    private Action MakeMoveOrder(IFieldObject target, Action<SC_FAILED_CALC_PATH>? onFailure)
    {
        var (troopId, targetId) = (ObjectId, target.GetObjectId());
        return () =>
        {
            if (IsStill(troopId) && (target is not FieldObjectCommon loaded || loaded.IsStill(targetId)))
                RequestMove(target, onFailure);
        };
    }
}
