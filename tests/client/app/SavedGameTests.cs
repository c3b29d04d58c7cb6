/*
 * Damages or blocks the files of the world and the account, and checks which popup the game shows
 * and what is left after the player has answered it. Adjust makes the realm keep its world in a
 * file below the test's folder, so disposing it and calling StartRealm again reads that file back.
 * Told names the popup that is open, and button1 is pressed to go on. Most tests end by entering
 * the city and comparing a value that was set before the damage.
 */
using Engine;
using NetworkMessage;
using Realm;
using Xunit;

namespace Verdanth.Tests;

/// <summary>
/// Tests that the player hears of damaged files and full disks before a new game begins, and that nothing is lost that the player was told.
/// </summary>
public sealed class SavedGameTests : BootTest
{
    private string World => Path.Combine(Folder, "world", "realm.db");
    private string Account => Path.Combine(Folder, "data", "account.json");

    protected override RealmOptions Adjust(RealmOptions usual) => usual with { KeepFile = World };

    /// <summary>
    /// The cases are an empty file with a copy, a file cut to its first half with a copy, and an
    /// empty file without one.
    /// </summary>
    [Theory]
    [InlineData(0, true)]
    [InlineData(0.5, true)]
    [InlineData(0, false)]
    public void Of_a_damaged_world_the_player_reads_before_a_new_one_begins(double rest, bool hasCopy)
    {
        StartGame();
        StartRealm();
        Enter();
        // Serves as a mark: 5 kills found later prove that the world came from the copy, not from
        // a new founding.
        InRealm(static player => player.Part<Character>().Kills = 5);
        // The realm must be closed before its file is read and cut, as it is the one that writes
        // it.
        Realm!.Dispose();
        var bytes = File.ReadAllBytes(World);
        File.WriteAllBytes(World, bytes[..(int)(bytes.Length * rest)]);
        if (!hasCopy)
            foreach (var copy in Directory.GetFiles(Path.GetDirectoryName(World)!, "*.copy*"))
                File.Delete(copy);

        StartRealm();
        StartGame();
        Until(() => Told == "UIWorldDamagedPopup");
        Assert.Equal(hasCopy, Realm.Players.Any());
        Assert.True(File.Exists(World + ".damaged1"));
        Press("button1");
        Enter();
        // Without a copy the realm is empty until Enter founds a new city, whose player lacks the
        // 5 kills. Hence this comes after Enter.
        Assert.Equal(hasCopy, Realm.Players.Single().Part<Character>().Kills == 5);
        // Once the player has read the notice, it must not come up again.
        Assert.Null(Realm.Part<Damage>().Notice);
    }

    [Fact]
    public void Of_a_world_that_was_damaged_while_the_game_was_open_the_player_reads_too()
    {
        StartGame();
        StartRealm();
        Enter();
        InRealm(static player => player.Part<Character>().Kills = 5);
        Realm!.Dispose();
        var bytes = File.ReadAllBytes(World);
        File.WriteAllBytes(World, bytes[..(bytes.Length / 2)]);
        // Only the realm starts again here. The running game has to learn of the damage when it
        // connects anew.
        StartRealm();
        Until(() => Told == "UIWorldDamagedPopup", 120);
        Press("button1");
        Enter();
    }

    [Fact]
    public void A_place_that_cannot_be_written_is_told_as_such_until_it_can()
    {
        // A file of that name keeps the realm from making its folder.
        File.WriteAllText(Path.GetDirectoryName(World)!, "");
        // Is never set, so the waiting thread can end only because the place has become writable.
        using var end = new ManualResetEvent(false);
        var options = new RealmOptions
        {
            KeepFile = World,
            ConfigPort = FreePort(),
            Log = static _ => { },
        };
        var waiting = new Thread(() => ShutDoor.Wait(options, end));
        waiting.Start();
        StartGame();
        ClientData.ConfigBase = $"http://127.0.0.1:{options.ConfigPort}";
        // `ShutDoor`, which tells the game of the fault, may not listen yet.
        Until(() =>
        {
            // The condition itself presses the button to try again, until the game reaches
            // ShutDoor.
            if (Told == "UINetwokReconnectPopup")
                Press("button1");
            return Told == "UIWorldShutPopup";
        });

        // Removes the obstacle. The join below then proves that ShutDoor notices this by itself.
        File.Delete(Path.GetDirectoryName(World)!);
        Assert.True(waiting.Join(TimeSpan.FromSeconds(30)));
        StartRealm();
        Press("button1");
        Enter();
        // Ignores errors in the log: `ShutDoor` may have opened late, and nobody listens between its end and the realm's start.
        Errors();
    }

    [Fact]
    public void While_the_disk_is_full_nobody_plays_and_what_was_told_stays()
    {
        StartGame();
        StartRealm();
        Enter();
        var player = Realm!.Players.Single();
        var gems = MyCharacterContextManager.Instance.GetResourceData(ECurrencyType.Gem_Free)!.OwnAmount;
        Realm.FillDisk(true);
        Realm.Post(() => Realm.Wallet.Give(player, [StuffData.Of(ECurrencyType.Gem_Free, 5)]));
        Until(() => Told == "UIWorldNotKeptPopup", 120);
        // A gift that could not be written must not be shown. If the game has dropped its data
        // meanwhile, there is no amount to compare and the check passes.
        Assert.Equal(gems, MyCharacterContextManager.Instance.GetResourceData(ECurrencyType.Gem_Free)?.OwnAmount ?? gems);
        Press("button1");
        // Trying again while the disk is still full closes the popup and must bring it back.
        Until(() => Told == "");
        Until(() => Told == "UIWorldNotKeptPopup", 120);

        Realm.FillDisk(false);
        // The game may have logged in again by itself.
        Runtime.Run(3, 1 / 60.0);
        if (Told == "UIWorldNotKeptPopup")
            Press("button1");
        Enter();
        // Ignores errors in the log: each refused login has left one.
        Errors();
        // The gift was only held back, not lost: its 5 gems arrive once the disk has room.
        Assert.Equal(gems + 5, MyCharacterContextManager.Instance.GetResourceData(ECurrencyType.Gem_Free)!.OwnAmount);
    }

    [Fact]
    public void Who_chooses_a_people_hears_of_a_full_disk_before_the_city_is_founded()
    {
        StartGame();
        StartRealm(newcomersChoose: true);
        Until(() => SceneId == "CivilizationSelect", 60);
        Realm!.FillDisk(true);
        Realm.Post(() => Realm.Part<Roster>().Founded.Clear());
        Until(() => Told == "UIWorldNotKeptPopup", 60);
        // Takes the errors out of the log without judging them.
        Errors();
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Without_a_readable_account_the_player_decides(bool founds)
    {
        StartGame();
        StartRealm();
        Enter();
        // Both the account and its copy are overwritten, so that neither can be read.
        foreach (var file in (string[])[Account, Account + ".copy"])
            File.WriteAllBytes(file, new byte[90]);
        StartGame();
        Until(() => Told == "UIAccountDamagedPopup");
        Assert.Contains("is damaged", Errors());
        Assert.Single(Realm!.Players);
        Press(founds ? "button1" : "button2");
        if (founds)
            Enter();
        else
            Until(() => Runtime.IsQuitting);
        // Founding adds a second player beside the one whose account is lost. Quitting changes
        // nothing, and the damaged file is set aside only when the player founds.
        Assert.Equal(founds ? 2 : 1, Realm.Players.Count());
        Assert.Equal(founds, File.Exists(Account + ".damaged"));
    }

    /// <summary>
    /// Port 0 lets the system pick a free port. The listener closes on return, which leaves the
    /// port to the caller.
    /// </summary>
    private static int FreePort()
    {
        using var any = new System.Net.Sockets.TcpListener(System.Net.IPAddress.Loopback, 0);
        any.Start();
        return ((System.Net.IPEndPoint)any.LocalEndpoint).Port;
    }
}
