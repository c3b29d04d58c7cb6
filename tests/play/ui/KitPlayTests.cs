/*
 * Puts single parts of the interface kit into the state to be seen and takes pictures of them,
 * without asserting anything about their looks. No city is entered, so each test first loads the
 * data tables and sets up the shared assets it needs. Templates are made asynchronously, which is
 * why a test waits for the object before it looks for anything inside.
 */
using System.Numerics;
using Engine;
using NetworkMessage;
using Verdanth;
using Xunit;

namespace Tests.Play;

/// <summary>The parts of the interface kit that only show themselves when something happens.</summary>
public class KitPlayTests() : PlayTest(start: Runtime.Start)
{
    [Fact]
    public void Tooltips_stand_at_every_edge_of_the_screen()
    {
        DataCenter.DataTables.Load(Path.Combine(Game.ContentFolder, "data"));
        // Four places lie at the middle of an edge and two in opposite corners. The index numbers
        // the pictures, kit-tooltip-0 to kit-tooltip-5.
        foreach (
            var (i, place) in ((Vector2[])[new(80, 360), new(1200, 360), new(640, 680), new(640, 60), new(60, 40), new(1220, 680)]).Index()
        )
        {
            // Declared inside the loop, so that each round waits for its own button and not for
            // the one before.
            SceneObject? button = null;
            UIManager.Instance.CreateAsync("GalleryStone").Then(made => button = made);
            Until(() => button is not null);
            button!.Position = new Vector3(place, 0);
            UITooltip.ShowTooltip<UITooltipTitleText>(
                "ToolTip_BuffInfoName",
                button,
                tooltip =>
                    tooltip.SetTitleText(
                        "Mountain pass",
                        "Whoever holds it lets friends through and keeps everyone else out of the valley behind it."
                    )
            );
            Wait(0.2);
            Picture($"kit-tooltip-{i}");
            // Leaves the next picture with one tooltip only.
            UITooltip.CloseAllTooltip();
        }
    }

    [Fact]
    public void A_rolling_toast_is_seen_through_its_strip()
    {
        DataCenter.DataTables.Load(Path.Combine(Game.ContentFolder, "data"));
        UIToastManager.Instance.ShowToast("TostTest_4", "The gates of the mountain passes open at noon, and stay open for three days.");
        Wait(3);
        Picture("kit-toast-rolling");
    }

    [Fact]
    public void Rewards_are_shown_in_a_window_and_in_a_toast()
    {
        DataCenter.DataTables.Load(Path.Combine(Game.ContentFolder, "data"));
        // These come after the tables are loaded and before the reward system is first used
        // through its Instance.
        Assets.Get<CurrencyResource>(nameof(CurrencyResource)).Value!.Initialize();
        Assets.Get<UIDefaultConfig>(nameof(UIDefaultConfig)).Value!.Initialize();
        Assets.Get<UIRewardSystem>(nameof(UIRewardSystem)).Value!.Initialize();
        int[] items = [1001, 1043, 1105, 1202, 1003, 1062, 1033];
        // The amounts run from 1 to 7 by the remainder of the id: 1001 divides evenly by 7 and
        // gives 1, while 1105 leaves 6 and gives 7.
        var rewards = Array.ConvertAll(items, id => StuffData.Of(EStuffType.Item, id, 1 + id % 7));
        UIRewardSystem.Instance.ShowPopup(rewards[..4]);
        Wait(0.5);
        Picture("kit-rewards-few");
        UIManager.Instance.ClosePopupAll();
        // Lets the first window go before the second opens, so that the pictures do not mix.
        Wait(0.5);
        UIRewardSystem.Instance.ShowPopup(rewards);
        Wait(0.5);
        Picture("kit-rewards-many");
        UIManager.Instance.ClosePopupAll();
        UIRewardSystem.Instance.ShowToast(rewards[..3]);
        Wait(0.8);
        Picture("kit-rewards-toast");
    }

    [Fact]
    public void Widgets_in_use()
    {
        DataCenter.DataTables.Load(Path.Combine(Game.ContentFolder, "data"));
        Assets.Get<CurrencyResource>(nameof(CurrencyResource)).Value!.Initialize();
        Assets.Get<UIDefaultConfig>(nameof(UIDefaultConfig)).Value!.Initialize();
        SceneObject? page = null;
        UIManager.Instance.CreateAsync("GalleryWidgets").Then(made => page = made);
        Until(() => page is not null);
        // Three of ten minutes have passed, so the timer stands at 30 percent.
        Find("timer").Find<UITimerSlider>()!.SetData(TimeUtil.Now.AddMinutes(-3), TimeUtil.Now.AddMinutes(7));
        Find("grows").Find<UITimerSlider>()!.SetRatioOneTime(0.3f);
        Find("some").Find<UICountSlider>()!.UpdateCount(1490, 2500);
        // More than the maximum on purpose, beside the slider above, which is at about 60 percent.
        Find("full").Find<UICountSlider>()!.UpdateCount(2600, 2500);
        Find("wait").Find<UITimerButtonWidget>()!.SetData("Collect", null);
        // 83 seconds make 1 minute and 23 seconds, so both parts of the time are in use.
        Find("wait").Find<UITimerButtonWidget>()!.SetTimerData(TimeSpan.FromSeconds(83));
        var price = Find("price").Find<UICostButtonWidget>()!;
        price.SetData("Finish now");
        price.CostStuffIcon!.SetData(EStuffType.Currency, nameof(ECurrencyType.Gem), 48).Apply();
        price.TxtmCost!.Text = "48";
        Find("bonus").Find<UIWidgetSpecialTag>()!.SetData(15);
        page!.FindBelow<UIPositionShortcutBase>()!.Set(512, 388);
        page.FindBelow<UIWidgetSwitcherList>()!.SetActiveSwitch("Open");
        Press("typed");
        Find("typed").Find<TextField>()!.Select(7, 12);
        Wait(0.2);
        Find("grows").Find<UITimerSlider>()!.PlayEffect(0.4f);
        UIManager.Instance.CreateAsync<UITextAnimation>("GainedNumber", Find("gains"), text => text.ChangeShowText(12));
        Wait(0.3);
        Picture("kit-widgets");
        Press("choice");
        Wait(0.2);
        Picture("kit-choice");
        // The entry is hit by its distance from the control, so the layout of the opened list
        // decides which one is chosen.
        Tap(PlaceOf(Find("choice")) + new Vector2(0, -100));
        Press("lines");
        Press("choice");
        Wait(0.2);
        Picture("kit-choice-made");
    }

    [Fact]
    public void A_list_and_a_grid_of_a_thousand()
    {
        DataCenter.DataTables.Load(Path.Combine(Game.ContentFolder, "data"));
        Assets.Get<CurrencyResource>(nameof(CurrencyResource)).Value!.Initialize();
        SceneObject? window = null;
        UIManager.Instance.CreateAsync("GalleryList").Then(made => window = made);
        Until(() => window is not null);
        var (list, grid) = (window!.FindBelow<UIScrollListView>()!, window.FindBelow<UIGridListView>()!);
        int[] numbers = [.. Enumerable.Range(1, 1000)];
        list.Show<UIStringWidget, int>(numbers, (row, number) => row.SetData($"Row {number}"));
        int[] items = [1001, 1043, 1105, 1202, 1003, 1062, 1033];
        // The seven items repeat over the thousand cells, and the amount is the cell's own number,
        // which tells in the picture how far the grid has moved. Number 1 shows item 1043, and
        // number 7 comes round to 1001.
        grid.Show<UIStuffIcon, int>(
            numbers,
            (icon, number) => icon.SetData(StuffData.Of(EStuffType.Item, items[number % items.Length], number)).Apply()
        );
        Wait(0.2);
        Drag(PlaceOf(list.Owner), new Vector2(0, 150));
        Drag(PlaceOf(grid.Owner), new Vector2(0, 150));
        Picture("kit-list");
        // Sets the place directly, as drags of 150 would take long to cross a thousand rows.
        list.Place = grid.Place = Vector2.Zero;
        Wait(0.2);
        Picture("kit-list-end");
    }
}
