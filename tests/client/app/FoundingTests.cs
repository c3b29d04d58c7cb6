/*
 * Drives the client against a test realm through the choice of a people, the prologue and the
 * first entry into a city, and breaks that path at different points. The tests start the game,
 * then the realm, and with newcomersChoose they call Found to get as far as the prologue. From
 * there Enter completes the founding, or a test sends its own request or cuts the line.
 * CharacterLogin.Create asks for a further city and CharacterLogin.Change switches between
 * existing ones. The outcome is read from the scene, the last toast, the character id and the
 * number of players in the realm.
 */
using NetworkMessage;
using Xunit;

namespace Verdanth.Tests;

/// <summary>Tests what happens when the server refuses to found a city, or the connection breaks meanwhile.</summary>
public class FoundingTests : BootTest
{
    // The id of the realm's kingdom that takes no new players.
    private const int FullKingdomId = 17;

    /// <summary>
    /// Stops in the prologue, before a city exists, so the caller decides how the founding goes on.
    /// It begins by waiting for the choice, so a second call also proves that the game has led back
    /// there.
    /// </summary>
    private void Found()
    {
        Until(() => SceneId == "CivilizationSelect", 60);
        Press("Japan");
        Press("choose");
        Until(() => SceneId == "PrologueScene");
    }

    [Fact]
    public void Who_is_refused_a_city_chooses_again()
    {
        StartGame();
        StartRealm(newcomersChoose: true);
        Found();
        // No people has this number, so the server refuses the city.
        NetworkManager.Instance.CreateAccount(ECivilizationType.None);
        Until(() => GameStarter.ExtraContextData.LastOpenedToastId == "ServerError_FailedCreateCharacter");
        Found();
        Enter();
        // The refused attempt must leave no player behind, so only the second founding counts.
        Assert.Single(Realm!.Players);
        Assert.Equal("", Errors());
    }

    [Fact]
    public void A_kingdom_that_refuses_leads_back_to_the_former_city()
    {
        StartGame();
        // Without newcomersChoose the realm offers no choice of a people, so Enter can follow
        // without Found.
        StartRealm();
        Enter();
        var home = MyCharacterContextManager.Instance.CharacterId;
        CharacterLogin.Create(FullKingdomId);
        Until(() => GameStarter.ExtraContextData.LastOpenedToastId == "ServerError_FailedCreateCharacter");
        // The refusal leaves the player outside a city. Connecting again must lead to the former
        // one, not to another attempt at the full kingdom.
        Press("connect");
        Enter();
        Assert.Equal(home, MyCharacterContextManager.Instance.CharacterId);
    }

    [Fact]
    public void Who_thinks_better_of_a_further_city_goes_back_to_the_first()
    {
        StartGame();
        StartRealm(newcomersChoose: true);
        Found();
        Enter();
        var home = MyCharacterContextManager.Instance.CharacterId;
        CharacterLogin.Create(Realm!.WorldId);
        Until(() => SceneId == "CivilizationSelect", 60);
        Press("back");
        Enter();
        Assert.Equal(home, MyCharacterContextManager.Instance.CharacterId);
        // Opening the choice and going back must not have founded anything, so the realm still has
        // one player.
        Assert.Single(Realm.Players);
        Assert.Equal("", Errors());
    }

    [Fact]
    public void What_the_device_remembers_of_one_city_is_not_told_of_the_other()
    {
        const string Chapter = "LastChallengedAdventureChapter";
        StartGame();
        StartRealm(newcomersChoose: true);
        Found();
        Enter();
        var first = MyCharacterContextManager.Instance.CharacterId;
        SavePreset(1);
        // Saves the data in the way of an older version of the game.
        OrvekPlayerPrefs.SetIntUnique(Chapter, 3);
        OrvekPlayerPrefs.SetLongListGlobal(OrvekPlayerPrefsKey.AssistMail, [5]);
        // Must run while the first city is the current one, because OfCharacter gives a key that
        // depends on the current character. The values saved under shared names thereby become
        // those of the first city.
        OrvekPlayerPrefsKey.TakeOverShared();
        Assert.True(OrvekPlayerPrefs.HasGlobal(OrvekPlayerPrefsKey.OfCharacter(OrvekPlayerPrefsKey.AssistMail)));
        CharacterLogin.Create(Realm!.WorldId);
        Found();
        Enter();
        var second = MyCharacterContextManager.Instance.CharacterId;
        SavePreset(2);

        // The second city is current when the loop begins, so each round is a real change. The
        // return to the first city shows that the visit to the second has overwritten nothing.
        foreach (var (city, preset) in (ReadOnlySpan<(long, int)>)[(first, 1), (second, 2), (first, 1)])
        {
            CharacterLogin.Change(city, Realm.WorldId);
            // The old city is still open right after the call. Leaving its scene first keeps the
            // checks below from looking at the city that is being left.
            Until(() => SceneId != "DefaultScene");
            Enter();
            Until(() => Presets.Length > 0);
            // Assert.Single returns the only preset number, so this also fails if a preset of the
            // other city shows up here.
            Assert.Equal((city, preset), (MyCharacterContextManager.Instance.CharacterId, Assert.Single(Presets)));
            // The same key argument gives 3 in the first city and 0 in the second, where nothing
            // was saved.
            Assert.Equal(city == first ? 3 : 0, OrvekPlayerPrefs.GetIntUnique(OrvekPlayerPrefsKey.OfCharacter(Chapter)));
        }
    }

    /// <summary>
    /// Looks through the numbers from 1 to the limit anew at each call, so it can serve as a
    /// condition to wait for. It is empty as long as no deck is known.
    /// </summary>
    private static int[] Presets =>
        [
            .. Enumerable
                .Range(1, TroopDeckManager.DeckDataCountLimit)
                .Where(static one => TroopDeckManager.Instance.GetDeckDataByNumber(one) != null),
        ];

    /// <summary>
    /// Waits until the deck shows up, then requires it to be the only one. In the second city this
    /// proves that preset 1 of the first city is not taken along.
    /// </summary>
    private void SavePreset(int number)
    {
        TroopDeckManager.Instance.SaveDeckData(
            new TroopDeckData
            {
                index = number,
                troopMetaDatas = new TroopMetaData { soldiers = [] },
            }
        );
        Until(() => Presets.Contains(number));
        Assert.Single(Presets);
    }

    [Fact]
    public void A_line_that_breaks_while_a_further_character_is_made_leads_back_to_its_choice()
    {
        StartGame();
        StartRealm(newcomersChoose: true);
        Found();
        Enter();
        CharacterLogin.Create(Realm!.WorldId);
        Found();
        // The line breaks in the prologue, before a request for the second city was sent, so Found
        // must be possible again and the realm ends with two players, not three.
        NetworkManager.Instance.CloseSession(EConnector.Social);
        Until(() => SceneId != "PrologueScene");
        Found();
        Enter();
        Assert.Equal(2, Realm.Players.Count());
    }

    [Fact]
    public void A_line_that_breaks_just_after_a_founding_leads_to_the_new_city()
    {
        StartGame();
        StartRealm(newcomersChoose: true);
        Found();
        Enter();
        var first = MyCharacterContextManager.Instance.CharacterId;
        CharacterLogin.Create(Realm!.WorldId);
        Found();
        // The answer still arrives, and then the connection breaks.
        Realm.CutAt(3);
        NetworkManager.Instance.CreateAccount(ECivilizationType.Korea);
        // Unlike after a break in the prologue, no choice follows here: the city was already
        // founded, so Enter must lead into it without another Found.
        Until(() => SceneId != "PrologueScene");
        Enter();
        Assert.NotEqual(first, MyCharacterContextManager.Instance.CharacterId);
        Assert.Equal(2, Realm.Players.Count());
    }

    [Fact]
    public void The_choice_comes_after_a_scene_that_still_opens()
    {
        StartGame();
        StartRealm(newcomersChoose: true);
        Until(() => SceneId == "CivilizationSelect", 60);
        // Nothing runs between these two calls, so the demand for a choice arrives while the
        // prologue is still opening. The prologue must become the current scene first, and only
        // then may the choice replace it.
        MyCharacterContextManager.TellPrologue(ECivilizationType.Japan);
        MyCharacterContextManager.Instance.OnSC_NEED_CREATE_ACCOUNT();
        Until(() => UISceneManager.Instance.CurrentScene!.Node.Id == "PrologueScene");
        Until(() => SceneId == "CivilizationSelect");
    }
}
