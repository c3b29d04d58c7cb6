/*
 * Builds objects from XML templates and checks what the loader made of them, or which error it
 * reported. Shop starts from _Frame and uses Cost twice, so one Make passes through inheritance,
 * nested templates, references by id and typed collections. The widget classes supply the members
 * to fill, and ShopWindow notes in OnCreated what it already held. The error cases load a template
 * named Bad and look for its message with line and column.
 */
using System.Numerics;
using Engine;
using Xunit;

namespace Tests.Engine.Content;

public class TemplateTests : ContentTest
{
    /// <summary>
    /// The base that Shop changes. Its ids "title" and "body" are what Shop's Change and In refer
    /// to, so renaming one here breaks Shop.
    /// </summary>
    private const string Frame = """
        <Window _title="title">
          <Gauge id="title" Amount="1" Caption="Frame" />
          <Object id="body" at="0 -20" />
        </Window>
        """;

    /// <summary>
    /// In adds children to the inherited body, Change alters a part that exists already, With puts
    /// a child below the Opener, and Value fills a collection member. The bare ids in attributes,
    /// such as "food, wood", become references to the components found on those objects.
    /// </summary>
    private const string Shop = """
        <ShopWindow from="_Frame" _upgrade="go" _costs="food, wood" _room="3 4.5" _tint="#ff000080" _keys="a, b">
          <In id="body">
            <Object id="food" from="Cost" at="-80 0" Amount="7" />
            <Object id="wood" from="Cost" active="false"><Change id="mark" Speed="2" /></Object>
            <Opener id="go"><With><Gauge Amount="3" /></With></Opener>
          </In>
          <Change id="title" Caption="Shop" />
          <Value of="_panels"><Item key="Side" is="go" /><Item key="Main" is="body" /></Value>
          <Value of="_steps">
            <WaitStep Seconds="1.5" Shows="food.mark" />
            <GroupStep><Value of="_steps"><WaitStep Seconds="2" /></Value></GroupStep>
          </Value>
        </ShopWindow>
        """;

    public TemplateTests()
    {
        Template("_Frame", Frame);
        Template("shops/Shop", Shop);
        Template("Cost", """<RoundGauge><Gauge id="mark" Amount="9" /></RoundGauge>""");
    }

    [Fact]
    public void A_template_says_only_what_differs_from_the_one_it_starts_from()
    {
        var made = Make("Shop");
        var window = made.Find<ShopWindow>()!;
        Assert.Equal("", Errors());
        Assert.Equal("Shop", made.Name);
        // ShopWindow takes the place of the abstract Window that the base names; it is not added
        // beside it.
        Assert.Single(made.Components);
        Assert.Equal("title", window.Title!.Owner.Name);
        Assert.Equal("Shop", window.Title.Caption);
        // Shop changes the caption alone, so the Amount of 1 must survive from the base.
        Assert.Equal(1, window.Title.Amount);
        Assert.Equal(["a", "b"], window.Keys);
        Assert.Equal(["food", "wood", "go"], made.Child("body")!.Children.Select(child => child.Name));
        // Offsets add up along the tree: body at (0, -20) and food at (-80, 0) give (-80, -20).
        Assert.Equal(new Vector3(-80, -20, 0), made.ChildAt("body/food")!.Position);
        Assert.False(made.ChildAt("body/wood")!.Active);
    }

    [Fact]
    public void Members_hold_parts_lists_maps_and_objects_of_their_own_before_any_hook_runs()
    {
        var window = Make("Shop").Find<ShopWindow>()!;
        // The text was composed in OnCreated: the upgrade's name, 2 costs and 6 gauges. A loader
        // that filled members after the hook would leave other numbers here.
        Assert.Equal("go 2 6", window.AtCreation);
        Assert.Equal(["food", "wood"], window.Costs.Cast<Gauge>().Select(gauge => gauge.Name));
        // Tree order, parents before children: title 1, food 7 and its mark 9, wood 0 and its mark
        // 9, then 3 for the gauge below go. Index 4 is therefore wood's mark, whose Speed the
        // template changed to 2.
        Assert.Equal([1, 7, 9, 0, 9, 3], window.All.Select(gauge => gauge.Amount));
        Assert.Equal(2, window.All[4].Speed);
        Assert.Equal([Panel.Side, Panel.Main], window.Panels.Keys);
        Assert.Equal("body", window.Panels[Panel.Main].Name);
        // A key that is not in the map gives null from Get and does not throw.
        Assert.Null(window.Panels.Get((Panel)7));
        Assert.Equal(new Vector2(3, 4.5f), window.Room);
        // Alpha 80 in hexadecimal is 128 of 255, about 0.502, hence the tolerance.
        Assert.Equal(0.5f, window.Tint!.Value.A, 0.01f);
        Assert.Equal(1.5, ((WaitStep)window.Steps[0]).Seconds);
        Assert.Equal("mark", ((WaitStep)window.Steps[0]).Shows!.Name);
        Assert.Equal(2, ((WaitStep)((GroupStep)window.Steps[1]).Steps[0]).Seconds);
        // Steps are made anew for each object, so changing those of one shop cannot reach another.
        Assert.NotSame(window.Steps[0], Make("Shop").Find<ShopWindow>()!.Steps[0]);
    }

    [Fact]
    public void A_hidden_object_is_created_but_stays_off()
    {
        _ = Runtime;
        var made = Assets.Get<Template>("Shop").Value!.Make(shown: false);
        Assert.False(made.ActiveInTree);
        // OnCreated has run although the object never became active.
        Assert.NotEqual("", made.Find<ShopWindow>()!.AtCreation);
    }

    [Theory]
    [InlineData("<Nobody />", "1:2: there is no class 'Nobody' that a content file can name")]
    [InlineData("<Gauge\n  Amont=\"3\" />", "2:3: Gauge has no 'Amont'")]
    [InlineData("<Gauge Amount=\"much\" />", "1:8: 'much' is no Int32")]
    [InlineData("<Object at=\"1 x\" />", "1:9: '1 x' should be 2 numbers")]
    [InlineData("<ShopWindow />", "1:2: ShopWindow._upgrade must be given")]
    [InlineData("<ShopWindow _upgrade=\"go\"><Gauge id=\"go\" /></ShopWindow>", "1:13: 'go' has no Opener")]
    [InlineData("<ShopWindow _upgrade=\"gone\" />", "1:13: nothing is called 'gone' here")]
    [InlineData("<Object><Opener id=\"a\" /><Opener id=\"a\" /></Object>", "1:34: the id 'a' is taken already")]
    [InlineData("<Object from=\"Nothing\" />", "1:9: there is no template 'Nothing'")]
    [InlineData("<Object from=\"Bad\" />", "1:9: 'Bad' starts from itself")]
    [InlineData(
        "<ShopWindow _upgrade=\"a\" _fixed=\"2\"><Opener id=\"a\" /></ShopWindow>",
        "1:26: ShopWindow._fixed cannot be set here: a Int32 has no form in content files, or one of the two is private or read-only"
    )]
    [InlineData(
        "<ShopWindow _upgrade=\"a\"><Opener id=\"a\" /><Value of=\"_panels\"><Item key=\"Main\" is=\"a\" /><Item key=\"Main\" is=\"a\" /></Value></ShopWindow>",
        "1:95: the key 'Main' is there twice"
    )]
    [InlineData(
        "<Object><Opener></Object>",
        "1:19: The 'Opener' start tag on line 1 position 10 does not match the end tag of 'Object'. Line 1, position 19."
    )]
    public void Whatever_is_wrong_is_told_with_its_place(string text, string cause)
    {
        Template("Bad", text);
        _ = Runtime;
        Assets.Get<Template>("Bad");
        Assert.Contains($"templates/Bad.xml:{cause}", Errors());
    }
}
