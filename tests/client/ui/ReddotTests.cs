/*
 * Checks the badges that show how much waits behind a button, and the manager that counts for
 * them. A badge is bound to a handler, here mostly `CountsTown`, which reads its number from the
 * static `Counts` and notes each evaluation in `Events`. `Badges.Refresh` merely asks for a new
 * count, so tests let some frames pass before they read a badge or call `Happened()`, which
 * returns the noted names and empties the list. The manager also remembers what the player has
 * seen. For that it goes through `Restart`, `EndLogin` and `EndEntering` in this order, and the
 * constructor performs the last two.
 */
using System.Reflection;
using System.Text.RegularExpressions;
using DataCenter;
using Engine;
using Xunit;

namespace Verdanth.Tests;

public record CountsTown : ReddotHandler
{
    /// <summary>
    /// A town without an entry makes its handler throw, which is how a test lets a count fail.
    /// </summary>
    public static readonly Dictionary<string, int> Counts = [];
    public static List<string> Events = [];

    /// <summary>
    /// While this is set, a count above zero still shows its badge, but in the calm look.
    /// </summary>
    public static bool AreQuiet;

    public string Town { get; set; } = "";

    public override bool IsQuiet => AreQuiet;

    /// <summary>
    /// The town is noted before the lookup, so an evaluation that fails is seen in the list, too.
    /// </summary>
    public override int Internal_Evaluate()
    {
        Events.Add(Town);
        return Counts.TryGetValue(Town, out var count) ? count : throw new InvalidOperationException(Town);
    }
}

public class ReddotTests : UITest
{
    private static ReddotManager Badges => ReddotManager.Instance;

    public ReddotTests()
    {
        CountsTown.Events = Events;
        CountsTown.Counts.Clear();
        CountsTown.AreQuiet = false;
        DataTables.Load(Path.Combine(Game.ContentFolder, "data"));
        Template(
            "Badge",
            """<Picture size="20 20"><With><Reddot _countText="count" /></With><Label id="count" size="20 20" /></Picture>"""
        );
        Template(
            "SharedBadge",
            """<Picture size="20 20"><With><Reddot _countText="count" _reddotBindingId="Both" /></With><Label id="count" size="20 20" /></Picture>"""
        );
        Template(
            "Bearer",
            """
            <UIORVEKButton size="400 300">
              <With><Picture Solid="true" /></With>
              <Picture id="badge" size="20 20" Sprite="ui/badge" IsTarget="false"><With><Reddot _quietLook="ui/badge-calm" /></With></Picture>
            </UIORVEKButton>
            """
        );
        // `Both` names `Other`, which is defined after it, so the order of the entries must not
        // matter. The two children have different tags, and the group has that of the first.
        Settings<ReddotResource>(
            """
            <ReddotResource><Value of="_reddotHandlers">
              <CountsTown key="Shared" Town="Shared" ActivationTag="Reddot.Mail" />
              <ReddotHandlerGroup key="Both" ChildBindings="Shared, Other" ActivationTag="Reddot.Mail" />
              <CountsTown key="Other" Town="Other" ActivationTag="Reddot.Quest" />
            </Value></ReddotResource>
            """
        );
        // Ends the phase in which rising counts are taken for late arrivals of the login. From
        // here on, a higher count is news.
        Badges.EndLogin();
        Badges.EndEntering();
    }

    /// <summary>
    /// Without a town, the badge keeps the binding from its template, as "SharedBadge" does with
    /// `Both`.
    /// </summary>
    private static Reddot Badge(string town = "", string tag = "Reddot", string template = "Badge")
    {
        var badge = Assets.Make(template, Manager.RootCanvas.Owner)!.Find<Reddot>()!;
        if (town.Length > 0)
            badge.UpdateReddotBinding(new CountsTown { Town = town, ActivationTag = tag });
        return badge;
    }

    /// <summary>
    /// Gives "-" for a hidden badge, so that it can't be confused with a visible one whatever its
    /// text.
    /// </summary>
    private static string Read(Reddot badge) => badge.Owner.Active ? badge.FindBelow<Label>()!.Text : "-";

    /// <summary>A badge with a misspelt tag would never be counted again.</summary>
    [Fact]
    public void Every_tag_in_a_template_is_one_that_the_code_refreshes()
    {
        // Collects the tags from the static fields of all types in the game's assembly, private
        // ones included, so a tag need not be declared in one particular class.
        var known = typeof(Game)
            .Assembly.GetTypes()
            .SelectMany(static type => type.GetFields(BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic))
            .Where(static field => field.FieldType == typeof(ORVEKGameplayTag))
            .Select(static field => ((ORVEKGameplayTag)field.GetValue(null)!).TagValue)
            .ToHashSet();
        var named = Directory
            .EnumerateFiles(Game.ContentFolder, "*.xml", SearchOption.AllDirectories)
            .SelectMany(static file => Regex.Matches(File.ReadAllText(file), "ActivationTag=\"([^\"]+)\""))
            .Select(static match => match.Groups[1].Value)
            .ToHashSet();
        // If the pattern matched nothing, the check below would pass without having compared
        // anything.
        Assert.NotEmpty(named);
        Assert.Empty(named.Except(known));
    }

    [Fact]
    public void Badges_show_what_is_counted_once_for_all_of_them()
    {
        CountsTown.Counts["A"] = 3;
        var (one, other) = (Badge("A"), Badge("A"));
        Assert.Equal("-", Read(one));
        Runtime.Step(3);
        // Two badges with equal handlers cause one evaluation, hence a single "A". `CountsTown` is
        // a record, so two instances with the same town and tag are equal.
        Assert.Equal(("3", "3", "A"), (Read(one), Read(other), Happened()));
        CountsTown.Counts["A"] = 1200;
        Badges.Refresh(one);
        Badges.Refresh();
        Runtime.Step(3);
        // A count of 1200 is shown as 99, and two requests before the next frame lead to one
        // evaluation.
        Assert.Equal(("99", "A"), (Read(one), Happened()));
        CountsTown.Counts["A"] = 0;
        Badges.Refresh();
        // A badge may be destroyed while a refresh is pending. The other one must still get its
        // count.
        other.Owner.Destroy();
        Runtime.Step(3);
        Assert.Equal("-", Read(one));
        // A value set by hand wins over the handler: the count is 0, yet the badge shows "1" even
        // after a refresh.
        one.SetManualValue(true);
        Badges.Refresh();
        Runtime.Step(3);
        Assert.Equal("1", Read(one));
    }

    /// <summary>
    /// A refresh reaches the tag itself, its ancestors and its descendants, but no siblings.
    /// "Reddot.Mail.Other" has no badge of its own and reaches `Root` and `Mail`, but not `Page`.
    /// Upper and lower case make no difference.
    /// </summary>
    [Theory]
    [InlineData("Reddot.Mail", "Root Mail Page")]
    [InlineData("reddot.mail.Page", "Root Mail Page")]
    [InlineData("Reddot.Mail.Other", "Root Mail")]
    [InlineData("Reddot.Nothing", "Root")]
    [InlineData("Reddot", "Root Mail Page Quest")]
    public void A_tag_reaches_what_is_above_and_below_it(string tag, string counted)
    {
        foreach (
            var (town, at) in new[] { ("Root", "Reddot"), ("Mail", "Reddot.Mail"), ("Page", "Reddot.Mail.Page"), ("Quest", "Reddot.Quest") }
        )
        {
            CountsTown.Counts[town] = 1;
            Badge(town, at);
        }
        Runtime.Step(3);
        // Drops the first evaluations of the new badges, so that those caused by the refresh
        // remain.
        Happened();
        Badges.Refresh(tag);
        Runtime.Step(3);
        Assert.Equal(counted, Happened());
    }

    [Fact]
    public void A_tap_on_its_button_shows_what_there_is_and_only_more_of_it_is_news()
    {
        CountsTown.Counts["A"] = 3;
        var badge = BadgeOnButton();
        Assert.Equal("badge", Look(badge, 3));
        Fingers.Tap(badge.Owner.Parent!);
        Assert.Equal("badge-calm", Look(badge, 3));
        // What was seen sinks with the count, here from 3 to 2. That is why the next 3 is news,
        // although the player has seen 3 before.
        Assert.Equal("badge-calm", Look(badge, 2));
        Assert.Equal("badge", Look(badge, 3));
    }

    [Fact]
    public void A_gift_is_news_each_time_that_one_comes_beside_an_offer_that_stays()
    {
        var badge = BadgeOnButton();
        foreach (var day in new[] { "first", "second" })
        {
            CountsTown.AreQuiet = false;
            Assert.Equal((day, "badge"), (day, Look(badge, 1)));
            Fingers.Tap(badge.Owner.Parent!);
            Assert.Equal((day, "badge-calm"), (day, Look(badge, 1)));
            // The count stays at 1 throughout. The quiet spell makes the manager forget what was
            // seen, so the same 1 is news in the second round.
            CountsTown.AreQuiet = true;
            Assert.Equal((day, "badge-calm"), (day, Look(badge, 1)));
        }
    }

    [Fact]
    public void What_was_seen_is_no_news_after_a_restart()
    {
        CountsTown.Counts["A"] = 3;
        var badge = BadgeOnButton();
        Look(badge, 3);
        Fingers.Tap(badge.Owner.Parent!);

        // After a login, the counts come in one after another.
        badge = Restart(badge, 0);
        // The player had seen 3 before the restart, so 1 and then 3 are still known, and the 4
        // further down is the first news.
        Assert.Equal("badge-calm", Look(badge, 1));
        Assert.Equal("badge-calm", Look(badge, 3));
        Badges.EndEntering();
        Assert.Equal("badge-calm", Look(badge, 3));
        Assert.Equal("badge", Look(badge, 4));

        // The player has not tapped the badge since the fourth came, so it is still news.
        badge = Restart(badge, 4);
        Assert.Equal("badge", Look(badge, 4));
        Fingers.Tap(badge.Owner.Parent!);

        // Some of what the badge counts has gone during the restart.
        badge = Restart(badge, 1);
        Badges.EndEntering();
        // The count was 1 when entering ended, so what was seen sank from 4 to 1, and 2 is news.
        Assert.Equal("badge-calm", Look(badge, 1));
        Assert.Equal("badge", Look(badge, 2));
        Fingers.Tap(badge.Owner.Parent!);

        // The count rises only some seconds after the player has entered the game.
        badge = Restart(badge, 0);
        Badges.EndEntering();
        Runtime.Run(5);
        // The count was 0 when entering ended, but 5 seconds later the 2 seen before the restart
        // still holds. After the 61 seconds in the next case it no longer does.
        Assert.Equal("badge-calm", Look(badge, 1));
        Assert.Equal("badge-calm", Look(badge, 2));

        // All that the badge counts has gone during the restart, so whatever comes a minute later is news.
        badge = Restart(badge, 0);
        Badges.EndEntering();
        Runtime.Run(61, 0.25);
        Assert.Equal("badge", Look(badge, 1));

        // Stops before `EndEntering`, which is left to the caller because some cases look at the
        // badge before it. The old button is destroyed first, so no badge from before is bound
        // when the manager starts again.
        Reddot Restart(Reddot old, int count)
        {
            Runtime.Step(3);
            old.Owner.Parent!.Destroy();
            Runtime.Step();
            Badges.Restart();
            CountsTown.Counts["A"] = count;
            Badges.EndLogin();
            var badge = BadgeOnButton();
            Runtime.Step(3);
            return badge;
        }
    }

    [Fact]
    public void The_name_of_a_count_tells_what_is_counted_and_nothing_that_changes()
    {
        // The tag is set to "Any" and must not appear in the name, whereas the constructor's 7
        // must.
        Assert.Equal("HasPackageShopPageReddot { TemplateId = 7 }", new HasPackageShopPageReddot(7) { ActivationTag = "Any" }.ToString());
        Assert.Equal("ReddotHandlerGroup { A, B }", new ReddotHandlerGroup { ChildBindings = ["A", "B"] }.ToString());
    }

    /// <summary>
    /// The badge sits below the button in "Bearer", so `badge.Owner.Parent` is what the tests tap.
    /// </summary>
    private static Reddot BadgeOnButton()
    {
        var badge = Assets.Make("Bearer", Manager.RootCanvas.Owner)!.FindBelow<Reddot>()!;
        badge.UpdateReddotBinding(new CountsTown { Town = "A" });
        return badge;
    }

    /// <summary>
    /// Sets the count, lets it be evaluated and returns the last part of the sprite's name:
    /// "ui/badge-calm" gives "badge-calm". The count must be above zero, as a hidden badge fails
    /// the assertion.
    /// </summary>
    private string Look(Reddot badge, int count)
    {
        CountsTown.Counts["A"] = count;
        Badges.Refresh();
        Runtime.Step(3);
        Assert.True(badge.Owner.Active);
        return badge.Find<Picture>()!.Sprite!.Name.Split('/')[^1];
    }

    [Fact]
    public void A_group_adds_up_and_one_that_fails_holds_nobody_up()
    {
        CountsTown.Counts["Shared"] = 2;
        CountsTown.Counts["Other"] = 5;
        var both = Badge(template: "SharedBadge");
        Runtime.Step(4);
        Assert.Equal("7", Read(both));
        CountsTown.Counts.Remove("Other");
        Badges.Refresh();
        Runtime.Step(4);
        // `Other` now throws, and the group goes on with the 2 of `Shared`.
        Assert.Equal("2", Read(both));
        Assert.Contains("Other", Errors());
        Runtime.Step(4);
        // A failed count is not tried again until the next refresh, so the log does not fill up
        // frame by frame.
        Assert.Equal("", Errors());
    }

    [Fact]
    public void A_badge_can_count_something_else_or_nothing()
    {
        (CountsTown.Counts["A"], CountsTown.Counts["B"]) = (3, 4);
        var badge = Badge("A");
        Runtime.Step(3);
        badge.UpdateReddotBinding(new CountsTown { Town = "A" });
        // Binding an equal handler keeps the number on screen. No frame passes here in which it
        // could be counted again.
        Assert.Equal("3", Read(badge));
        badge.UpdateReddotBinding(new CountsTown { Town = "B" });
        Runtime.Step(3);
        Assert.Equal("4", Read(badge));
        badge.UpdateReddotBinding(null);
        Badges.Refresh();
        Runtime.Step(3);
        // Without a handler the badge is hidden, and a refresh does not bring it back.
        Assert.Equal("-", Read(badge));
    }

    [Fact]
    public void Content_names_badges_and_tags_that_there_are()
    {
        var settings = File.ReadAllText(Path.Combine(Content, "settings/ReddotResource.xml"));
        var keys = Named(settings, "key");
        var used = Directory
            .GetFiles(Path.Combine(Content, "templates"), "*.xml", SearchOption.AllDirectories)
            .SelectMany(file => Named(File.ReadAllText(file), "_reddotBindingId"))
            .Concat(Named(settings, "ChildBindings").SelectMany(static names => names.Split(", ")));
        Assert.Empty(used.Except(keys));
        Assert.Empty(
            Named(settings, "ActivationTag")
                .Except(typeof(ReddotTagHelper).GetFields().Select(static field => ((ORVEKGameplayTag)field.GetValue(null)!).TagValue))
        );

        // The word boundary keeps "key" from matching the end of a longer attribute name such as
        // "_key".
        static string[] Named(string text, string attribute) =>
            [.. Regex.Matches(text, $"\\b{attribute}=\"([^\"]*)\"").Select(static match => match.Groups[1].Value)];
    }

    [Fact]
    public void Nothing_changed_costs_nothing()
    {
        for (var i = 0; i < 500; i++)
        {
            CountsTown.Counts[$"{i}"] = 1;
            Badges.AddReddotHandlerByTag(new CountsTown { Town = $"{i}" }, $"Reddot.Town{i}");
        }
        Runtime.Step(3);
        Happened();
        Badges.Refresh("Reddot.Town7");
        Runtime.Step(2);
        // Tags are compared by whole parts: "Reddot.Town7" must not reach "Reddot.Town70",
        // although the text begins the same.
        Assert.Equal("7", Happened());
        Runtime.Step(5);
        Assert.Equal("", Happened());
    }
}
