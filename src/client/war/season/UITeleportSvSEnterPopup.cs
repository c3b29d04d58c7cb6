using DataCenter;
using R3;

namespace Verdanth;

/// <summary>
/// The window in which the player enters the season: its kingdoms, the price, and the button that moves the city to the season's world.
/// </summary>
public sealed class UITeleportSvSEnterPopup : UIPopupBase
{
    [Required]
    private UICostButtonWidget _costButton;

    [Required]
    private Label _txtmInfo,
        _txtTicketAmount;

    // The season's minimap is made in this list, since each season has a template of its own for it.
    [Required]
    private UIBaseItemList _rootMinimap;

    private static SVSInfoManager Season => SVSInfoManager.Instance;

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        if (Season.StartSceneNode is { StartPopupMinimapTemplate.Length: > 0 } scene)
            _rootMinimap.AddItem<UITeleportSvSMinimap>(scene.StartPopupMinimapTemplate);
        if (Season.SvSNode?.EnterCostNode is not { } cost)
            return;
        _costButton.Button.OnClick.Listen(_disposables, () => OnClickedEnter(cost));
        InventoryManager.Instance.OnItemChangedObservable.Subscribe(_disposables, _ => ShowCost(cost));
        ShowCost(cost);
        ShowTerms(cost);
        Util.PeriodicCall(() => ShowTerms(cost), 1).EndWith(_disposables);
    }

    private void ShowCost(DataCenter.SvSSeason.EnterCostNode cost)
    {
        var held = StuffUtil.GetAmount(cost.StuffType, cost.StuffId);
        _costButton.SetCost(new UIStuffIcon.DataParam(cost, UIStuffIconContextParams.UseColorOnly));
        _txtTicketAmount.Text = StringUtil.FormatUI(
            "TeleportSvSItemCount",
            StringTable.GetItemNameString(cost.StuffId),
            held.ToThousandSeperated()
        );
    }

    // Shows the price and the time until the war's end. Called every second.
    private void ShowTerms(DataCenter.SvSSeason.EnterCostNode cost)
    {
        var left = (Season.SeasonData?.finishTime ?? TimeUtil.Now) - TimeUtil.Now;
        _txtmInfo.Text = StringUtil.SafeFormat(
            StringTable.GetUIPopupTextString("UITeleportSvSEnterPopup"),
            StringTable.GetItemNameString(cost.StuffId),
            cost.StuffAmount,
            FieldObjectTimeUtil.GetCountDownText(left)
        );
    }

    private void OnClickedEnter(DataCenter.SvSSeason.EnterCostNode cost)
    {
        if (!Season.IsPossibleServerMove())
            Fail();
        else if (!ResupplyUtil.OpenForLack([cost]) && SeasonGate.TryGather())
            RequestSVSEnter().Forget();
    }

    private async Task RequestSVSEnter()
    {
        if (
            await NetworkManager.Instance.Send<SC_MOVE_SERVER>(new CS_MOVE_SERVER { worldType = EWorldType.SvS }, handlesErrors: true)
            is not { } reply
        )
            return;
        if (reply.result == EResultCS.Success)
            GameStarter.FlushGameState(FlushGameStateParam.MoveServer()).Forget();
        else
            Fail();
    }

    private void Fail()
    {
        if (!IsDead)
            Close();
        // The server also refuses when a troop has set out in the meantime. `TryGather` tells the player about that.
        if (SeasonGate.TryGather())
            UIManager.Instance.OpenNoticePopup("UITeleportSvSEnterFailedPopup");
    }
}
