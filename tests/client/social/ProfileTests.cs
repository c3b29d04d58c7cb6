/*
 * Drives the running client through its social features: renaming, the ranking board, the user
 * search and the translation of mail, against a realm that the test starts itself. xUnit makes a
 * new instance for each test, so the constructor gives each one a fresh start inside a grown city.
 * Answers arrive while the game runs, so a test sets something off, lets time pass with Until or
 * Runtime.Run, and only then asserts. Ask and Rename share one path through the rename popup: Ask
 * types the name and presses the paying button, and Rename goes on to confirm.
 */
using Engine;
using NetworkMessage;
using Realm;
using Xunit;

namespace Verdanth.Tests;

public class ProfileTests : BootTest
{
    public ProfileTests()
    {
        StartGame();
        StartRealm();
        Enter();
    }

    protected override bool Grown => true;

    private static MyCharacterContextManager Me => MyCharacterContextManager.Instance;

    private string TextOf(string name) => Seen(name)!.Find<Label>()!.Text;

    private void OpenProfile()
    {
        ScreenShortcuts.OpenProfilePopup(Me.CharacterId).Forget();
        Until(() => Told == "UIProfilePopup");
    }

    /// <summary>
    /// Presses whichever paying button the popup shows and stops there. A question that follows is
    /// left open, so a caller can also check that none came.
    /// </summary>
    private void Ask(string name)
    {
        Seen("newName")!.Find<TextField>()!.Text = name;
        Press(Seen("withGems") is null ? "withTag" : "withGems");
        Runtime.Run(0.5, 0.05);
    }

    private void Rename(string name)
    {
        // Noted before the press, because it decides how many confirmations follow: two presses of
        // button1 for gems, one for the tag.
        var isForGems = Seen("withGems") is not null;
        Ask(name);
        Press("button1");
        Runtime.Run(0.5, 0.05);
        if (isForGems)
            Press("button1");
        Runtime.Run(0.5, 0.05);
    }

    /// <summary>
    /// RefusalOf returns null for a name that may be sent, and otherwise a text id that ends in the
    /// fault: "A" gives "Fail_ChangeNickname_LenShort". A space is refused at the start of " Ada"
    /// but allowed inside "A b".
    /// </summary>
    [Theory]
    [InlineData("", "NullValue"), InlineData("A", "LenShort"), InlineData("Fifteen letters", "LenLong"), InlineData(" Ada", "Space")]
    [InlineData("A b", null)]
    public void A_name_is_checked_before_it_is_sent(string name, string? fault) =>
        Assert.Equal(fault is null ? null : $"Fail_ChangeNickname_{fault}", UIChangeNicknamePopup.RefusalOf(name));

    [Fact]
    public void A_name_that_is_taken_or_banned_costs_nothing_and_a_good_one_is_everywhere_as_plain_text()
    {
        OpenProfile();
        Press("rename");
        Until(() => Told == "UIChangeNicknamePopup");
        // Adds gems and rename items together, so the comparison holds whichever of the two the
        // popup takes as payment.
        long Means() => Me.GetResourceAmount(ECurrencyType.Gem) + InventoryManager.Instance.GetItemHaveAmount("Material_ChangeNickname");
        var before = Means();
        // For a name that is taken, the game does not ask whether to pay.
        Ask(Realm!.People.Neighbours[0].Name);
        Assert.Equal("UIChangeNicknamePopup", Told);
        // This name goes through every confirmation, so the refusal comes after the player has
        // agreed to pay, and the sum must still be unchanged.
        Rename("Big idiot");
        Assert.Equal(("UIChangeNicknamePopup", before), (Told, Means()));

        // The neighbour must live near enough, and the scout set out late enough, that the scout is still out when the new name comes.
        NetworkManager.Instance.SendToServer(new CS_SCOUT_RECON { targetObjectId = Realm.People.Neighbours[^1].CityId });
        Rename("<s>Ada");
        Assert.Equal("UIProfilePopup", Told);
        Assert.True(Means() < before);
        // The label must hold the escaped form, so that <s> appears as characters and is not read
        // as a tag. The city data and the troop keep the raw name.
        Assert.Equal(Markup.Literal("<s>Ada"), TextOf("who"));
        Assert.Equal("<s>Ada", Me.MyCityData!.Nickname);
        // The scout set out under the old name, and has the new one now.
        Assert.Equal("<s>Ada", Assert.Single(TroopManager.Instance.GetPlayerTroops(bWithScoutTroop: true)).CharacterName);
        Assert.Equal("", Errors());
    }

    [Fact]
    public void A_board_that_has_not_changed_is_shown_from_memory()
    {
        var first = RankingContextManager.Instance.RequestPage(ERankingBasicType.IndividualTempleLevel);
        Until(() => first.IsCompleted);
        Assert.Equal(Enumerable.Range(1, 100), first.Result!.RankData.Select(row => row.rank));
        Assert.Equal(Me.CharacterId, first.Result.MyRankData!.id);

        Runtime.Run(0.5, 0.05);
        var again = RankingContextManager.Instance.RequestPage(ERankingBasicType.IndividualTempleLevel);
        Until(() => again.IsCompleted);
        // The same object, not merely an equal one, shows that the page was kept and not built
        // again.
        Assert.Same(first.Result, again.Result);
    }

    [Fact]
    public void A_search_finds_a_neighbour_and_an_unknown_name_does_not_end_all_searches()
    {
        var neighbour = Realm!.People.Neighbours[3];
        var found = new List<long?>();
        foreach (var name in (string[])["Nobody at all", Me.MyCharacterContextData!.Name, neighbour.Name])
        {
            // Taken before each search, so that the wait ends with the answer to this name. The
            // searches therefore run one after another and the answers stand in the order of the
            // names.
            var count = found.Count;
            UserSearchManager.Instance.PerformUserSearch(name, one => found.Add(one?.CharacterId));
            Until(() => found.Count > count);
        }
        // The player's own name gives null just as the unknown one does, and the third search must
        // still be answered.
        Assert.Equal([null, null, neighbour.CharacterId], found);
    }

    [Fact]
    public void Texts_are_translated_once_and_a_refusal_leaves_the_button_ready()
    {
        Realm!.Feature<TranslateFeature>().Add("Good morning", "좋은 아침", "Guten Morgen");
        var info = new TranslateInfo();
        info.SetSourceText(3, "좋은 아침");
        info.SetSourceText(4, "Two\nlines");
        var translator = TranslateManager.Instance;
        // Allows one request a minute. The first translation uses it up, the second succeeds
        // because its text is already known, and the third, with a new text, is refused and must
        // fall back to None.
        translator.SetLimitValue(1, TimeSpan.FromMinutes(1));
        Translate(info);
        Assert.Equal(("Good morning", "Two\nlines"), (info.GetShownText(3), info.GetShownText(4)));

        TranslateInfo.ReverseAllTranslations(ETranslateCategory.Mail);
        Assert.Equal("좋은 아침", info.GetShownText(3));
        Translate(info);
        Assert.Equal("Good morning", info.GetShownText(3));

        var other = new TranslateInfo();
        other.SetSourceText(0, "Guten Morgen");
        Translate(other);
        Assert.Equal(ETranslateState.None, other.TranslateState.Value);

        void Translate(TranslateInfo one)
        {
            // Set before the call, because the wait below ends as soon as the state is anything
            // but Translating.
            one.SetTranslateState(ETranslateCategory.Mail, ETranslateState.Translating);
            translator.Translate(ETranslateCategory.Mail, one);
            Until(() => one.TranslateState.Value != ETranslateState.Translating);
        }
    }
}
