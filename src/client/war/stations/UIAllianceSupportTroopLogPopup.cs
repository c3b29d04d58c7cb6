namespace Verdanth;

/// <summary>A log of the allies' troops that have recently come to defend the player's city.</summary>
public sealed class UIAllianceSupportTroopLogPopup : UIPopupBase
{
    [Required]
    private UIBaseItemList _logDataItemList;

    [Required]
    private SceneObject _empty;

    private List<AllianceSupportTroopLogData> _logDatas = [];

    /// <summary>Fetches the log from the server, and then opens the window.</summary>
    public static async Task Open(CancellationToken token)
    {
        var reply = await NetworkManager
            .Instance.Send<SC_ALLIANCE_CITY_SUPPORT_TROOP_LOGDATA>(new CS_ALLIANCE_CITY_SUPPORT_TROOP_LOGDATA_REQUEST())
            .WaitAsync(token);
        if (reply is not null)
            _ = UIManager.Instance.OpenPopupAsync<UIAllianceSupportTroopLogPopup>(
                "UIAllianceSupportTroopLogPopup",
                popup => popup.SetData(reply.datas)
            );
    }

    public void SetData(List<AllianceSupportTroopLogData> logDatas) => _logDatas = logDatas;

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _empty.Active = _logDatas.Count == 0;
        _logDataItemList.AddOrUpdateItems<UIAllianceSupportTroopLogListItem>(
            _logDatas.Count,
            (index, row) => row.SetData(_logDatas[index])
        );
    }
}
