using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>The orders of the march list: each kind of target has its checks, which tell the player themselves why they refuse.</summary>
public sealed partial class FieldObjectUserTroop
{
    /// <summary>It has no room for one more piece of what is gathered there.</summary>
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

    // It may run after a reply or a question, when this object or the target's stands for something else.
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
