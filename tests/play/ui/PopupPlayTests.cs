/*
 * Opens previews of windows, tooltips and a reward toast in a real window, touches them through
 * simulated fingers and takes pictures, some of them in the middle of an animation. Each test
 * shows a preview first and waits until its nodes are seen, because the later lookups and presses
 * need them on the screen. The tooltip and toast tests also initialize the shared resources by
 * hand before they fill anything with items, and both build those items with Won.
 */
using Engine;
using Verdanth;
using Xunit;

namespace Tests.Play;

/// <summary>Windows in the real window: opened, pressed and closed by a finger.</summary>
public class PopupPlayTests() : PlayTest(start: Runtime.Start)
{
    [Fact]
    public void A_window_opens_over_another_and_both_are_closed_by_hand()
    {
        Preview.Show("GalleryUpgrade");
        Until(UIManager.Instance.HasOpened<UIPopupBase>);
        // A few steps instead of a wait catch the window while it is still opening; the wait after
        // the picture lets it finish.
        Runtime.Step(4);
        Picture("opening");
        Wait(0.3);
        Preview.Show("UISimpleExitPopup");
        Until(() => Seen("NoticePopup") is not null);
        Wait(0.3);
        // Down and Up are separate here, unlike in Press, so that the button can be pictured while
        // it is held.
        Fingers.Down(PlaceOf(Find("NoticePopup/frame/paper/body/buttons/button2")));
        Wait(0.1);
        Picture("pressed");
        Fingers.Up();
        Runtime.Step(4);
        Picture("closing");
        // The upper window must be gone before the lower one's close button is pressed.
        Until(() => Seen("NoticePopup") is null);
        Press("GalleryUpgrade/frame/close");
        Until(() => !UIManager.Instance.HasOpened<UIBase>());
    }

    [Fact]
    public void Tooltips_of_every_kind_hold_their_content()
    {
        Preview.Show("GalleryTabs");
        Until(() => Seen("gifts") is not null);
        Assets.Get<CurrencyResource>(nameof(CurrencyResource)).Value!.Initialize();
        UIStuffIcon.DataParam[] things = Array.ConvertAll(DataCenter.DataContext.Tables.ItemNormal.DataList.Take(7).ToArray(), Won);
        // Makes numbered lines of text, such as "Step 2: 2,000 points" for i = 2 where commas
        // group the digits.
        string[] Lines(int count) => Array.ConvertAll<int, string>([.. Enumerable.Range(1, count)], i => $"Step {i}: {i * 1000:N0} points");
        Show<UITooltipMultiTitle>(
            "ToolTip_TroopsInfo_commander",
            tooltip => tooltip.SetText("Troops", "How many can march with this hero.", "From research", "2,000")
        );
        Show<UITooltipMultiString>("ToolTip_StageRankingEvent_PointRequiredInfo", tooltip => tooltip.SetData(Lines(5)));
        Show<UITooltipScroll>("ToolTip_StageRankingEvent_PointRequiredScrollInfo", tooltip => tooltip.SetData(Lines(30)));
        Show<UITooltipRewardBox>("ToolTip_DailyQuestPoint_Reward", tooltip => tooltip.SetData("In this chest", things));
        Show<UITooltipAmountSelect>("ToolTip_AmountSelect", tooltip => tooltip.SetData("Use 12 of them", null));
        Press("use");
        Until(() => !UIManager.Instance.HasOpened<UITooltip>());

        void Show<T>(string id, Action<T> fill)
            where T : UITooltip
        {
            // The tooltip before is closed first and given a few steps to go, so that neither the
            // picture nor the measurement below catches two at once.
            UITooltip.CloseAllTooltip();
            Runtime.Step(3);
            UITooltip.ShowTooltip(id, Find("gifts"), fill);
            Until(UIManager.Instance.HasOpened<T>);
            Runtime.Step(5);
            Picture($"tooltip-{typeof(T).Name}");
            var (box, content) = (
                UIManager.Instance.GetOpenedUI<T>()!.Owner.MakeRect().OnScreen,
                UIManager.Instance.GetOpenedUI<T>()!.FindBelow<Label>()!.Rect.OnScreen
            );
            // The box must have a real size and overlap its first label; a tooltip whose text lies
            // elsewhere fails with its id and rectangle in the message.
            Assert.True(box.Width > 60 && box.Height > 30 && box.Overlaps(content), $"{id}: {box}");
        }
    }

    [Fact]
    public void A_rare_reward_shines()
    {
        Preview.Show("GalleryTabs");
        Until(() => Seen("gifts") is not null);
        Assets.Get<UIRewardSystem>(nameof(UIRewardSystem)).Value!.Initialize();
        Assets.Get<CurrencyResource>(nameof(CurrencyResource)).Value!.Initialize();
        // DistinctBy keeps the first item of each rarity, so one toast shows all rarities side by
        // side.
        UIRewardSystem.Instance.ShowToast(
            Array.ConvertAll(DataCenter.DataContext.Tables.ItemNormal.DataList.DistinctBy(row => row.Rarity).ToArray(), Won)
        );
        Until(UIManager.Instance.HasOpened<UIRewardToast>);
        Wait(0.4);
        Picture("reward-toast");
    }

    private static UIStuffIcon.DataParam Won(DataCenter.ItemNormal.DataNode item) => new(NetworkMessage.EStuffType.Item, item.Id, 3);
}
