/*
 * Checks that closing an account removes its files but leaves the old city in the realm, and that
 * the game then starts with a new account. One run has a working connection and the other loses it
 * midway, and both must end alike.
 */
using Engine;
using Realm;
using Xunit;

namespace Verdanth.Tests;

public sealed class AccountTests : BootTest
{
    private string Data => Path.Combine(Folder, "data");

    /// <summary>
    /// Reads the files again on each access, from the folder that StartGame uses by default.
    /// </summary>
    private string[] Accounts => [.. Directory.GetFiles(Data, "account*").Select(File.ReadAllText)];

    private void Write(string text)
    {
        Press("word");
        Keys.Type(text);
        Press("delete");
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_deleted_account_leaves_only_its_city_behind_and_a_new_one_begins(bool isLineBroken)
    {
        StartGame();
        StartRealm();
        Enter();
        var (former, accounts) = (MyCharacterContextManager.Instance.CharacterId, Accounts);
        UIManager.Instance.OpenPopupAsync("UIAccountPopup");
        Press("delete");
        Until(() => Told == "UITryAccountClosePopup");
        // The word lacks its last letter, so delete must do nothing. The field keeps its text, and
        // the "l" typed later completes it.
        Write("farewel");
        Runtime.Run(1, 0.1);
        Assert.Equal(("UITryAccountClosePopup", 2), (Told, Accounts.Length));

        if (isLineBroken)
        {
            Realm!.CutConnections();
            BWKelvarManager.Instance.UnregisterService().Forget();
        }
        else
            Write("l");
        Until(() => Told == "UISuccessAccountClosePopup");
        // The account's file is gone already, so the city stays given up even if the game is closed now.
        Assert.Empty(Accounts);
        // Only with a working line can the realm have heard of the deletion and dropped the
        // owner's tokens.
        if (!isLineBroken)
            Assert.Empty(Realm!.Part<Owners>().Tokens.Values.Single());
        // The game takes no taps while it reconnects.
        Until(() => !UIManager.Instance.InputBlockReasons.Any());
        Press("button1");
        Until(() => SceneId != "DefaultScene");
        Enter();
        Assert.Equal(2, Accounts.Length);
        Assert.Empty(Accounts.Intersect(accounts));
        Assert.NotEqual(former, MyCharacterContextManager.Instance.CharacterId);
        // The former city and the new one make two players.
        Assert.Equal(2, Realm!.Players.Count());
        Assert.Contains(Realm.Players, player => player.CharacterId == former);
    }
}
