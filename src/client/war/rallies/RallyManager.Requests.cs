using NetworkMessage;
using OBase.Network;

namespace Verdanth;

/// <summary>What the player asks about rallies. Each answers false when it is refused or stays unanswered.</summary>
public sealed partial class RallyManager
{
    public async Task<bool> RequestGetRallyInfoList() =>
        await NetworkManager.Instance.Send<SC_RALLY_INFO_LIST>(new CS_RALLY_GET_LIST()) is not null;

    public Task<bool> RequestRallyDisperse(RallyInfoData rally) =>
        Request<SC_RALLY_DISPERSE>(new CS_RALLY_DISPERSE { rallyObjectId = rally.ObjectId });

    public Task<bool> RequestRallyJoinCancel(StationTroopData member) =>
        Request<SC_RALLY_UNJOIN>(new CS_RALLY_UNJOIN { unjoinObjectId = member.objectId });

    public Task<bool> RequestRallyDeport(RallyInfoData rally, StationTroopData member) =>
        Request<SC_RALLY_DEPORT>(new CS_RALLY_DEPORT { rallyObjectId = rally.ObjectId, deportObjectId = member.objectId });

    /// <summary>Sends nothing for the kinds that the rally asks for already.</summary>
    public async Task<bool> RequestRallyChangeUnitRecommandFlag(RallyInfoData rally, ERallyUnitRecommendFlag flag) =>
        flag != rally.UnitRecommendFlag
        && await Request<SC_RALLY_CHANGE_UNITRECOMMAND>(
            new CS_RALLY_CHANGE_UNITRECOMMAND { rallyObjectId = rally.ObjectId, unitRecommendFlag = flag }
        );

    /// <summary>Asks for the news first; without an answer the list shows the rallies that are known.</summary>
    public async Task OpenRallyPopup()
    {
        if (await UIManager.Instance.WaitBeforeOpening("UIRallyPopup", RequestGetRallyInfoList))
            _ = UIManager.Instance.OpenPopupAsync("UIRallyPopup");
    }

    private static async Task<bool> Request<T>(INetworkSerializable request)
        where T : class, INetworkSerializable, IHasResult =>
        await NetworkManager.Instance.Send<T>(request) is { Result: EResultCS.Success };
}
