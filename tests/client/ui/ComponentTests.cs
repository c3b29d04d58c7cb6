/*
 * Checks the order in which widgets made from templates go through their hooks, and the texts that
 * labels show. A probe widget writes its hooks into a static list, and the tests compare what
 * `Happened` returns with one string. Templates have to be registered before `Manager` creates
 * from them, and the result comes through `Then` while `Runtime` is stepped.
 */
using DataCenter;
using Engine;
using Xunit;

namespace Verdanth.Tests;

/// <summary>A widget that adds its name and each of its hooks to `Events`.</summary>
public class WitnessWidget : UIWidget
{
    public static List<string> Events = [];

    /// <summary>The number of frames that its asynchronous preparation takes.</summary>
    public int Waits;

    protected override void HandleInitializeAsync()
    {
        // At zero nothing is queued, so such a widget goes through its other hooks without a
        // `:there`.
        if (Waits > 0)
            _asyncUpdater.AddAsync(Come, _ => Events.Add(Name + ":there"));
    }

    private async Task<bool> Come()
    {
        for (var frame = 0; frame < Waits; frame++)
            await Wait.NextFrame();
        return true;
    }

    protected override void HandleOpen() => Events.Add(Name + ":open");

    protected override void HandleInitialize() => Events.Add(Name + ":fill");

    protected override void HandleClose() => Events.Add(Name + ":close");

    protected override void HandleRelease() => Events.Add(Name + ":release");
}

public class ComponentTests : UITest
{
    /// <summary>
    /// xUnit makes a new instance for each test, so this points the static list at that test's own
    /// events.
    /// </summary>
    public ComponentTests() => WitnessWidget.Events = Events;

    private WitnessWidget Make(string template, SceneObject? parent = null)
    {
        WitnessWidget? made = null;
        Manager
            .CreateAsync<WitnessWidget>(Assets.Get<Template>(template).Value!, parent ?? Manager.RootCanvas.Owner)
            .Then(widget => made = widget);
        Runtime.RunUntil(() => made is not null, 2);
        return made!;
    }

    [Fact]
    public void Parts_of_a_template_live_with_it_and_what_is_made_for_it_closes_with_it()
    {
        Template("Whole", """<WitnessWidget><Object><WitnessWidget id="part" /></Object></WitnessWidget>""");
        Template("Row", """<WitnessWidget />""");
        var whole = Make("Whole");
        Assert.Equal("Whole:open part:fill Whole:fill", Happened());
        // One row hangs on the widget's own object, the other on its child. The second is closed
        // beforehand and its events are read away, so the string below would show it if it closed
        // again.
        var (row, gone) = (Make("Row", whole.Owner), Make("Row", whole.Owner.Children[0]));
        gone.Close();
        Happened();
        whole.Close();
        // The part from the template is released without a close of its own. The row that was made
        // separately gets both, after its owner.
        Assert.Equal("Whole:close Whole:release part:release Row:close Row:release", Happened());
        Runtime.Step();
        Assert.True(row.IsDead && whole.IsDead);
    }

    [Fact]
    public void It_is_not_seen_before_all_its_parts_are_ready()
    {
        Template("Slow", """<WitnessWidget Waits="3"><WitnessWidget id="part" Waits="6" /></WitnessWidget>""");
        var made = new List<SceneObject?>();
        Manager.CreateAsync("Slow").Then(made.Add);
        // Five frames cover the outer widget's 3 but not the part's 6, so nothing may be handed
        // out yet.
        Runtime.Step(5);
        Assert.Empty(made);
        Runtime.Step(5);
        Assert.Equal("part:there Slow:there Slow:open part:fill Slow:fill", Happened());
        Assert.Single(made);
    }

    [Fact]
    public void Labels_show_texts_by_id_amounts_and_running_times()
    {
        Sheets("StringSystem", "LanguageSetting");
        Template(
            "Texts",
            """
            <UIWidget>
              <UIORVEKText id="id" SelectedStringId="Button_OK" />
              <UIORVEKRichText id="amount" binding="CurrencyFormat_RoundDown" />
              <UIORVEKText id="left" binding="Time" timeFormat="CountDown" />
            </UIWidget>
            """
        );
        SceneObject? made = null;
        Manager.CreateAsync("Texts").Then(created => made = created);
        Runtime.Step(5);
        UIORVEKText Label(string name) => made!.Child(name)!.Find<UIORVEKText>()!;
        Assert.Equal("OK", Label("id").Text);
        Label("amount").Text = "12345";
        Assert.Equal("12.3K", Label("amount").Text);

        var now = GameClock.UtcNow;
        var clock = DataContext.Now;
        DataContext.Now = () => GameClock.UtcNow;
        Label("id").SetTime(now.AddHours(1));
        Assert.Equal("OK", Label("id").Text);
        Label("left").SetTime(now.AddSeconds(100));
        Assert.Equal("00:01:40", Label("left").Text);
        // After 9.5 of the 100 seconds, 90.5 are left, which shows as 1:30.
        Runtime.Run(9.5, 0.1);
        Assert.Equal("00:01:30", Label("left").Text);
        made!.Active = false;
        Runtime.Run(10, 0.1);
        Assert.Equal("00:01:30", Label("left").Text);
        // The hidden label kept its old text for 10 seconds. Activating it brings the text up to
        // date at once, without a step: 80.5 are left, shown as 1:20.
        made.Active = true;
        Assert.Equal("00:01:20", Label("left").Text);
        // A time that is set as a span does not run.
        Label("left").SetTime(TimeSpan.FromSeconds(5));
        Runtime.Run(3, 0.1);
        Assert.Equal("00:00:05", Label("left").Text);
        DataContext.Now = clock;
    }
}
