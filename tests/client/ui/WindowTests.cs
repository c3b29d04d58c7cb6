/*
 * Drives popups through the UI manager in a runtime whose clock the tests move themselves. Opening
 * and closing take time, so a test asks for a popup, lets the clock run, and then reads what is on
 * top, mostly through Shown as "id:text". Popups and Template add the rows and layouts a test
 * needs, while Sheets loads named tables instead. Windows of the game's start go through
 * BuiltInUIManager, and their downloads through a platform object whose progress the test
 * controls.
 */
using System.Numerics;
using ClientNetwork;
using DataCenter;
using Engine;
using NetworkMessage;
using OBase.Network;
using R3;
using Xunit;

namespace Verdanth.Tests;

/// <summary>Tests windows with code of their own: questions, notices, the start's windows and those over the map.</summary>
public class WindowTests : UITest
{
    /// <summary>
    /// Ids of the notices that the manager opens on its own account, separated by spaces.
    /// </summary>
    private const string Notices =
        "ErrorMessageNotice UINoServerResponsePopup UIServerClosePopup FailedAuthInvalidBinaryRevision ServerError_FailedInvalidParameter";

    /// <summary>
    /// xUnit makes a new instance for each test case, so these rows are there before any test body
    /// runs. All share one template, so a test can tell them apart by id and text alone.
    /// </summary>
    public WindowTests() => Popups([.. Notices.Split(' ').Select(id => (id, "/NoticePopup"))]);

    /// <summary>
    /// Runs the clock until find gives something, and fails the test if the limit of 5 is reached
    /// first. It calls find once more for the result, so find must be repeatable and free of side
    /// effects.
    /// </summary>
    private T Wait<T>(Func<T?> find)
        where T : class
    {
        Assert.True(Runtime.RunUntil(() => find() is not null, 5));
        return find()!;
    }

    /// <summary>
    /// Runs half a second first, so that a popup just asked for has opened and one just closed is
    /// gone. An empty string means no popup at all, since an open one gives at least its id and a
    /// colon.
    /// </summary>
    private string Shown()
    {
        Runtime.Run(0.5, 0.05);
        var popup = Manager.GetLastOpenedPopup();
        return popup is null ? "" : $"{popup.PopupNode!.Id}:{popup.Owner.ChildAt("frame/paper/body/text")!.Find<Label>()!.Text}";
    }

    [Fact]
    public void Every_failure_of_the_server_reaches_the_player()
    {
        // This code opens no popup, unlike the next one, which has a notice and text of its own.
        Manager.ShowServerError(EResultCS.FailedInvalidWeekAttendanceBook);
        Assert.Equal("", Shown());
        Manager.ShowServerError(EResultCS.FailedServerNotOpen);
        Assert.Equal("UIServerClosePopup:The server is closed at the moment. Please try again later.", Shown());
        // An error without a text is shown by its key, so "Unheard" becomes "ClientError_Unheard"
        // instead of an empty notice.
        Manager.ShowClientError("Unheard");
        Assert.Equal("ErrorMessageNotice:ClientError_Unheard", Shown());
        Manager.GetLastOpenedPopup()!.Close();
        // The notice's object comes from its pool, and must have its own text again.
        Manager.OpenPopupAsync("ErrorMessageNotice");
        Assert.Equal("ErrorMessageNotice:", Shown());
    }

    [Fact]
    public void Every_refusal_has_its_words()
    {
        Sheets("UIPopup", "UIToast", "StringMessage");
        // Takes the codes numbered above CreateNewCharacter for which the manager says that an
        // error must be shown.
        var refusals = Enum.GetValues<EResultCS>()
            .Where(code => code > EResultCS.CreateNewCharacter && UIManager.NeedToShowServerError(code));
        // A code passes if the login errors have a popup for it, or if its "ServerError_" row
        // exists in UIToast and has a text that isn't empty. What remains is a list of codes
        // without words, which a failed assertion prints.
        Assert.Empty(
            refusals.Where(code =>
                !Manager.OpenLayerPopupAsyncLoginError(code)
                && (
                    DataContext.Tables.UIToast.GetDataNode($"ServerError_{code}") is null
                    || StringTable.GetUIToastTextString($"ServerError_{code}") is null or ""
                )
            )
        );
    }

    [Fact]
    public void Requests_that_time_out_together_are_one_notice_and_free_the_fingers()
    {
        // The handle isn't kept, so the test cannot end this block itself. The raycast at the end
        // finds nothing only if the time-out has released it.
        Manager.BlockInput(InputBlockUI.EStyle.BlackIndicator, "a reply");
        Manager.HandleDoNotReceivePairPacket(1);
        Manager.HandleDoNotReceivePairPacket(2);
        Assert.StartsWith("UINoServerResponsePopup", Shown());
        // The third request times out while the notice is already open, the first two before it
        // has appeared. Neither case may add a second notice.
        Manager.HandleDoNotReceivePairPacket(3);
        Runtime.Run(0.5, 0.05);
        // Destroys the notice directly, since closing it would restart the game.
        Manager.GetLastOpenedPopup()!.Owner.Destroy();
        // With one notice destroyed, any further one would now be on top and show up here.
        Assert.Equal("", Shown());
        Assert.False(Manager.TryRaycastForUI(new Vector2(640, 360), out _));
    }

    [Fact]
    public void The_game_goes_on_when_an_error_is_closed_along_with_everything_else()
    {
        Popups(("Lost", "/NoticePopup !Button_Reconnect"));
        var restarts = 0;
        // The callback belongs to the closing of the popup and not just to its button: CloseAll
        // presses nothing, yet the restart must happen once.
        Manager.OpenErrorPopup("Lost", () => restarts++);
        Assert.Equal("Lost:", Shown());
        Manager.CloseAll();
        // The tuple is evaluated from left to right, so Shown lets the closing finish before the
        // counter is read.
        Assert.Equal(("", 1), (Shown(), restarts));
    }

    /// <summary>
    /// Escape closes the popup in all three cases. It counts as a press when the row has a single
    /// button that isn't marked as a close button; with two buttons, or with isCloseButton, nothing
    /// is pressed.
    /// </summary>
    [Theory]
    [InlineData("!Button_Reconnect", 1), InlineData("!Button_OK !Button_Cancel", 0), InlineData("!Button_OK isCloseButton", 0)]
    public void The_way_back_takes_the_only_way_out(string row, int expected)
    {
        Popups(("Lost", "/NoticePopup " + row));
        var pressed = 0;
        Manager.OpenPopupAsync<UIPopupBase>("Lost", popup => popup.SubscribeButtonEvents(_ => pressed++));
        Assert.Equal("Lost:", Shown());
        Keys.Press(Key.Escape);
        Assert.Equal(("", expected), (Shown(), pressed));
    }

    [Fact]
    public void Who_is_put_out_of_the_alliance_sees_nothing_of_it_any_more()
    {
        Popups(("Alliance", "/NoticePopup"), ("Mine", "/NoticePopup isAllianceIndependant"));
        // Opened first and so covered by the other: it can come to the top only when the
        // alliance's popup has gone, and must itself survive because of isAllianceIndependant.
        Manager.OpenPopupAsync("Mine");
        Manager.OpenPopupAsync("Alliance");
        Assert.Equal("Alliance:", Shown());
        // Calls the registered handler directly, as if the message had arrived, so no connection
        // is needed.
        NetworkRun.Current.Handlers[MessageRegistry.Of<SC_ALLIANCE_MEMBER_KICKED_NOTIFY>().Id]!(new SC_ALLIANCE_MEMBER_KICKED_NOTIFY());
        Assert.Equal("Mine:", Shown());
    }

    [Fact]
    public void Fingers_are_free_when_the_last_block_ends()
    {
        bool IsBlocked() => Manager.TryRaycastForUI(new Vector2(5, 5), out _);
        // Two blocks overlap, and input must stay blocked until both have ended.
        var (first, second) = (Manager.BlockInput(InputBlockUI.EStyle.BlackIndicator), Manager.BlockInput(InputBlockUI.EStyle.OnlyInput));
        first.Dispose();
        // Disposing twice must count once. If it counted again, it would use up the second block
        // and the next assertion would fail.
        first.Dispose();
        Assert.True(IsBlocked());
        second.Dispose();
        Assert.False(IsBlocked());

        // A block that was released with all others must not end a later block when it is disposed.
        var old = Manager.BlockInput(InputBlockUI.EStyle.OnlyInput);
        Manager.ReleaseAllInput();
        var later = Manager.BlockInput(InputBlockUI.EStyle.OnlyInput);
        old.Dispose();
        Assert.True(IsBlocked());
        later.Dispose();
        Assert.False(IsBlocked());
    }

    [Fact]
    public void Only_the_exact_text_arms_the_button()
    {
        Template(
            "Disband",
            """
            <UITextComparePopup from="PopupFrame" IsPoolItem="true" _inputField="name">
              <Value of="_button1" Button="yes" />
              <In id="body"><TextField id="name" size="200 30" /><Object id="yes" from="RedButton" at="0 -60" /></In>
            </UITextComparePopup>
            """
        );
        Popups(("Disband", ""));
        // The template is a pool item, so the second round may get the object of the first. It
        // must again start with an empty field and a dimmed button.
        for (var round = 0; round < 2; round++)
        {
            // Declared inside the loop, so that each round's callback counts for its own round.
            var done = 0;
            Manager.OpenPopupAsync<UITextComparePopup>(
                "Disband",
                popup =>
                {
                    popup.TargetString = "Lions";
                    popup.SubscribeButtonEvents(_ => done++);
                }
            );
            var popup = Wait(Manager.GetOpenedUI<UITextComparePopup>);
            popup.TextInputClosedEvent.Take(1).Subscribe(text => Events.Add(text));
            Runtime.Run(0.5, 0.05);
            var field = popup.Owner.FindBelow<TextField>()!;
            Assert.Equal((EUIButtonState.Dimmed, ""), (popup.Button1State, field.Text));
            // Differs from the target in its case alone, which is enough to keep the button
            // dimmed. Calling the click handler directly must not get round that state.
            field.Text = "lions";
            popup.OnButton1Clicked();
            Assert.Equal((EUIButtonState.Dimmed, 0), (popup.Button1State, done));
            field.Text = "Lions";
            Assert.Equal(EUIButtonState.Normal, popup.Button1State);
            popup.OnButton1Clicked();
            Runtime.Run(0.5, 0.05);
            Assert.Equal((1, "Lions"), (done, Happened()));
        }
    }

    private sealed class Latent(string id, Func<bool> can) : LatentPopupOpenManager.LatentPopupData
    {
        public override bool CanOpenPopup() => can();

        public override string GetPopupId() => id;

        /// <summary>
        /// Marks popups opened by the latent manager: Shown gives "Book:latent" for them, but
        /// "Mine:" for one opened directly.
        /// </summary>
        public override void Initialize(UIPopupBase popup) => popup.OverrideDesc = "latent";
    }

    [Fact]
    public void Popups_that_come_by_themselves_wait_for_each_other()
    {
        Popups(("Offer", "/NoticePopup isHidePrePopup"), ("Book", "/NoticePopup isHidePrePopup"), ("Mine", "/NoticePopup"));
        Assets.Get<UpdateManagerResource>(nameof(UpdateManagerResource)).Value!.Initialize();
        Manager.OpenPopupAsync("Mine");
        var mine = Wait(Manager.GetLastOpenedPopup);
        var latent = LatentPopupOpenManager.Instance;
        var isReady = false;
        latent.RegisterLatentPopup(LatentPopupOpenManager.ELatentPopupPriority.CRM, new Latent("Offer", () => true));
        latent.RegisterLatentPopup(LatentPopupOpenManager.ELatentPopupPriority.WeekAttendance, new Latent("Book", () => isReady));
        // Offer could open at once, but Book comes before it by priority and isn't ready, so both
        // wait. Once it is ready, Book opens first and Offer follows when Book is closed.
        Assert.Equal("Mine:", Shown());
        isReady = true;
        Assert.Equal("Book:latent", Shown());
        // With isHidePrePopup, the popup beneath stays open but its canvas is off. It must be on
        // again when the last popup above it has closed.
        Assert.False(mine.Find<Canvas>()!.Enabled);
        Manager.GetLastOpenedPopup()!.Close();
        Assert.Equal("Offer:latent", Shown());
        Manager.GetLastOpenedPopup()!.Close();
        Assert.Equal("Mine:", Shown());
        Assert.True(mine.Find<Canvas>()!.Enabled);

        // A popup that cannot be opened does not hold up the others.
        latent.RegisterLatentPopup(LatentPopupOpenManager.ELatentPopupPriority.CRM, new Latent("Gone", () => true));
        latent.RegisterLatentPopup(LatentPopupOpenManager.ELatentPopupPriority.CRM, new Latent("Offer", () => true));
        Assert.Equal("Offer:latent", Shown());
    }

    /// <summary>A platform on which the test decides when new content has been downloaded.</summary>
    private sealed class Patching : LocalKelvar
    {
        /// <summary>
        /// Does nothing until Patch puts the game's own callback here, so reports take effect only
        /// after the download has begun.
        /// </summary>
        public Action<double> Fetched = static _ => { };
        /// <summary>
        /// Patch returns this task, so a download lasts until the test sets the result.
        /// </summary>
        public readonly TaskCompletionSource<bool> Done = new();

        public double Megabytes { get; init; }
        public bool HasBegun { get; private set; }

        public override Task<double> GetPatchSize() => Task.FromResult(Megabytes);

        public override Task<bool> Patch(Action<double> fetched)
        {
            HasBegun = true;
            Fetched = fetched;
            return Done.Task;
        }
    }

    [Fact]
    public void A_large_download_waits_for_the_players_word_and_comes_with_a_film()
    {
        Sheets("UIPopupBuiltIn", "StringBuiltInUI");
        Template("PrologueFilm", """<ClipPlayer size="1280 720" />""");
        // Exactly the limit, which must already count as large enough to ask the player.
        var platform = new Patching { Megabytes = ClientData.NeedAlertMB };
        BWKelvarManager.Instance.Kelvar = platform;
        new GameStartStep_DownloadPatch().RunStep();
        Runtime.Run(0.5, 0.05);
        Assert.False(platform.HasBegun);

        Fingers.Tap(BuiltInUIManager.Instance.GetLastOpenedPopup()!.Owner.ChildAt("frame/paper/body/buttons/button1")!);
        Runtime.Run(0.5, 0.05);
        platform.Fetched(0.1);
        Runtime.Run(2, 0.05);
        Assert.True(BuiltInUIManager.Instance.GetLastOpenedPopup()!.Owner.FindBelow<VideoPlayer>()!.IsPlaying);
        Assert.Equal("", Errors());
    }

    [Fact]
    public void A_download_shows_how_far_it_is()
    {
        Sheets("UIPopupBuiltIn", "StringBuiltInUI");
        // The size stays 0, so the download starts without a question.
        var platform = new Patching();
        BWKelvarManager.Instance.Kelvar = platform;
        // Null until the step has finished, which tells "not done" from a result of false.
        bool? isCurrent = null;
        new GameStartStep_DownloadPatch().RunStep().Then(result => isCurrent = result);
        Runtime.Step(5);
        Assert.Null(BuiltInUIManager.Instance.GetLastOpenedPopup());
        platform.Fetched(0.1);
        // The later report replaces the earlier one: 0.42 puts the slider at 0.42 and the label at
        // "42%".
        platform.Fetched(0.42);
        Runtime.Run(0.5, 0.05);
        var popup = Assert.IsType<UIPatchPopup>(BuiltInUIManager.Instance.GetLastOpenedPopup());
        Assert.Equal(
            (0.42, "42%"),
            (popup.Owner.FindBelow<Slider>()!.Value, popup.Owner.ChildAt("frame/paper/body/rate")!.Find<Label>()!.Text)
        );
        platform.Done.SetResult(true);
        Runtime.Run(0.5, 0.05);
        Assert.Equal((true, null), (isCurrent, BuiltInUIManager.Instance.GetLastOpenedPopup()));
        Assert.Equal("", Errors());
    }

    [Fact]
    public void Windows_of_the_start_need_none_of_the_games_tables()
    {
        // Loads the built-in tables alone, so a window that looked into the game's own would fail
        // here or leave an error.
        Sheets("UIPopupBuiltIn", "StringBuiltInUI");
        var pressed = 0;
        UIBuiltInPopupBase? popup = null;
        BuiltInUIManager
            .Instance.OpenPopupAsync<UIBuiltInPopupBase>(
                "UINeedClientUpdatePopup",
                made => made.SubscribeButtonEvents(button2: _ => pressed++)
            )
            .Then(made => popup = made);
        Runtime.Run(0.5, 0.05);
        Assert.Equal("Update available", popup!.Owner.ChildAt("frame/title")!.Find<Label>()!.Text);
        Fingers.Tap(popup.Owner.ChildAt("frame/paper/body/buttons/button2")!);
        Runtime.Run(0.5, 0.05);
        Assert.Equal((1, true, null), (pressed, popup.IsDead, BuiltInUIManager.Instance.GetLastOpenedPopup()));
        Assert.Equal("", Errors());
    }

    /// <summary>
    /// The expected side is the one with the most room on a screen of 1280 by 720. At x 10 there
    /// are 1270 to the right; at x 640 both sides have 640 and left wins; at x 900 there are 900 to
    /// the left against 380.
    /// </summary>
    [Theory]
    [
        InlineData(10, 300, UIDirectionPopupBase.EDirection.Right),
        InlineData(640, 300, UIDirectionPopupBase.EDirection.Left),
        InlineData(900, 100, UIDirectionPopupBase.EDirection.Left)
    ]
    public void A_popup_over_the_map_stands_where_there_is_room(float x, float y, UIDirectionPopupBase.EDirection direction) =>
        Assert.Equal(direction, UIDirectionPopupBase.DirectionOf(new Vector2(x, y), new Vector2(1280, 720)));

    /// <summary>
    /// The point has 400 above and below but just 100 to either side, so the choice is between top
    /// and bottom.
    /// </summary>
    [Fact]
    public void With_equal_room_above_and_below_it_stands_above() =>
        Assert.Equal(UIDirectionPopupBase.EDirection.Top, UIDirectionPopupBase.DirectionOf(new Vector2(100, 400), new Vector2(200, 800)));
}
