using OBase.Network;

namespace Verdanth;

/// <summary>The player's requests to the server about rallies. Each returns false when the server refuses or doesn't answer.</summary>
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

    /// <summary>
    /// Tells the server which kinds of soldiers the leader asks for. Sends nothing, and returns false, when they have not changed.
    /// </summary>
    public async Task<bool> RequestRallyChangeUnitRecommandFlag(RallyInfoData rally, ERallyUnitRecommendFlag flag) =>
        flag != rally.UnitRecommendFlag
        && await Request<SC_RALLY_CHANGE_UNITRECOMMAND>(
            new CS_RALLY_CHANGE_UNITRECOMMAND { rallyObjectId = rally.ObjectId, unitRecommendFlag = flag }
        );

    /// <summary>
    /// Opens the list of rallies after asking the server for news. Without an answer, the list shows the rallies that are known.
    /// </summary>
    public async Task OpenRallyPopup()
    {
        if (await UIManager.Instance.WaitBeforeOpening("UIRallyPopup", RequestGetRallyInfoList))
            _ = UIManager.Instance.OpenPopupAsync("UIRallyPopup");
    }

    private static async Task<bool> Request<T>(INetworkSerializable request)
        where T : class, INetworkSerializable, IHasResult =>
        await NetworkManager.Instance.Send<T>(request) is { Result: EResultCS.Success };
}
