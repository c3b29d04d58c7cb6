/*
 * Fills the panel for one VIP level and claims that level's daily box. SetData empties `_shown`,
 * then binds its handlers and countdown to it, so it can be called again for the same level or
 * another. A claim sends the request, records the result in the shared VipInfo and returns to
 * SetData through ShowAgain, so that the button and the box follow the new state.
 */
using VipRow = DataCenter.Vip.DataNode;

namespace Verdanth;

/// <summary>What one VIP level gives: its bonuses, its daily box and its package.</summary>
public sealed class UIVipContentPanel : UIShopWidget
{
    [Required]
    private UIBaseItemList _buffList;

    [Required]
    private UIShopChest _dailyBox;

    [Required]
    private UIORVEKButton _btnReward;

    [Required]
    private UIVipPackage _package;
    private Label? _buffTitle,
        _rewardTitle,
        _rewardDesc;
    private SceneObject? _noBuffs,
        _belowBuffs;

    /// <summary>
    /// The row shown last, kept so that ShowAgain can redraw it after a wait. Null until the first
    /// SetData.
    /// </summary>
    private VipRow? _contentVipData;

    private static VipInfo Vip => MyCharacterContextManager.Instance.Vip;

    public void SetData(VipRow row)
    {
        _shown.Clear();
        _contentVipData = row;
        _buffTitle.SetTextSafe(StringUtil.FormatUI("VipBuffTitle", row.Level));
        _buffList.AddOrUpdateItems<UIVipBuffListItem>(row.StatDataList.Length, (i, line) => line.SetData(row.StatDataList[i]));
        _noBuffs.SetActiveSafe(row.StatDataList.Length == 0);
        _belowBuffs.SetActiveSafe(row.StatDataList.Length > 0);
        _rewardTitle.SetTextSafe(StringUtil.FormatUI("VipRewardTitle", row.Level));
        _package.SetData(Packages.Vip.GetPackageDataContext(row.Level));

        // The box can be claimed only at the level that the player has now. At level 3, the panel
        // for level 3 shows the box as Ready or Open, while those for levels 2 and 4 show it as
        // Shut, with the required level as text.
        var isOwnLevel = row.Level == Vip.VipLevel;
        var canReward = isOwnLevel && Vip.ExistDailyReward;
        _btnReward.SetActiveSafe(canReward);
        _rewardDesc.SetActiveSafe(!canReward);
        if (isOwnLevel)
        {
            _dailyBox.SetState(canReward ? UIShopChest.ELook.Ready : UIShopChest.ELook.Open);
            _rewardDesc.ShowCountDown(TimeUtil.Now.Date.AddDays(1), "Shop_NewDayIn", _shown);
        }
        else
        {
            _dailyBox.SetState(UIShopChest.ELook.Shut);
            _rewardDesc.SetTextSafe(StringUtil.FormatUI("VipRewardLevelLimit", row.Level));
        }
        _btnReward.OnClick.Listen(_shown, () => OnClickDailReward().Forget());
        _dailyBox.Button.OnClick.Listen(
            _shown,
            () => _dailyBox.Owner.ShowContents("ToolTip_VipDaily_Reward", "VipDailyRewardDesc", PackageHelper.ToParams(row.DailyRewardList))
        );
    }

    private async Task OnClickDailReward()
    {
        var reply = await NetworkManager.Instance.Send<SC_VIP_DAILY_REWARD>(new CS_VIP_DAILY_REWARD());
        // `FailedAlreadyGetVipDailyReward` means that the box was paid out before, but the server's reply never arrived.
        if (reply?.result is not (EResultCS.Success or EResultCS.FailedAlreadyGetVipDailyReward))
            return;
        // Recorded before the redraw, because SetData reads ExistDailyReward to choose between the
        // button and the text.
        Vip.UpdateDailyReward();
        ShowAgain();
        // A box that was paid out before ends here, with the panel updated. Only a fresh success
        // goes on to the opening and the toast.
        if (reply.result != EResultCS.Success)
            return;
        await _dailyBox.PlayOpening();
        ShowAgain();
        UIRewardSystem.Instance.ShowToast(reply.rewardList);
    }

    // Updates the panel unless the window has closed. During the request, the player may have chosen another level.
    private void ShowAgain()
    {
        if (!IsDead && FindAbove<UIPopupBase>()?.IsClosingOrClosed == false && _contentVipData is { } row)
            SetData(row);
    }
}
