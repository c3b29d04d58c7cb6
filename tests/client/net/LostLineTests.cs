/*
 * Breaks or freezes the line between the running client and a realm in the same process, and
 * checks what the player notices. The tests start the game, then the realm, then enter, and only
 * then disturb the connection. They read the outcome from the scene, the input block, the open
 * popup and the last toast. Until lets the game run on, to a limit in seconds, until a state is
 * reached.
 */
using Engine;
using NetworkMessage;
using Xunit;

namespace Verdanth.Tests;

/// <summary>Tests what the player sees when the connection breaks during the game.</summary>
public class LostLineTests : BootTest
{
    private static bool IsBlocked =>
        Runtime
            .Current.Scenes.Persistent.Roots.Select(root => root.FindBelow<InputBlockUI>())
            .OfType<InputBlockUI>()
            .Any(block => block.IsBlocked.CurrentValue);

    [Fact]
    public void The_game_goes_on_where_it_stood()
    {
        StartGame();
        StartRealm();
        Enter();
        Realm!.CutConnections();
        // The block shows that the client has noticed the break. Without this wait the next one
        // could succeed at once, on the state from before the cut.
        Until(() => IsBlocked);
        Until(() => GameManager.Instance.IsEndLogin && !IsBlocked, 5);
        Assert.Equal("DefaultScene", SceneId);
        Assert.Equal("", Told);
        var reply = NetworkManager.Instance.Send<SC_PROFILE_VIEW>(new CS_PROFILE_VIEW());
        Until(() => reply.IsCompleted);
        Assert.NotNull(reply.Result);
        Assert.Equal("", Errors());
    }

    [Fact]
    public void A_target_is_not_gone_because_the_line_was()
    {
        StartGame();
        StartRealm();
        Enter();
        var target = FieldObjectContextManager.Instance.FieldObjects.OfType<FieldObjectNpcTroop>().First()!;
        var id = target.ObjectId;
        UITroopProcessionLayerPopup.Open(target.GetWorldPosition(), target, ETargetType.Action).Forget();
        Until(() => UIManager.Instance.HasOpened<UITroopProcessionLayerPopup>());
        Realm!.CutConnections();
        Until(() => IsBlocked);
        Until(() => GameManager.Instance.IsEndLogin && !IsBlocked, 5);
        // Two more seconds of play, so that a toast or a removal that comes shortly after the
        // reconnection would still be caught.
        Runtime.Run(2, 1 / 60.0);
        Assert.NotEqual("DespawnedTargetFieldObject", GameStarter.ExtraContextData.LastOpenedToastId);
        Assert.NotNull(FieldObjectContextManager.Instance.GetFieldObject(id));
    }

    /// <summary>The realm is frozen, but the operating system still accepts connections for it.</summary>
    [Fact]
    public void A_server_that_hangs_is_told_within_half_a_minute_and_with_it_what_it_may_not_have_heard()
    {
        StartGame();
        StartRealm();
        Enter();
        Realm!.Freeze(true);
        Realm.CutAt(1, isSilent: true);
        Realm.Post(() => Realm.Broadcast(new SC_PONG()));
        NetworkManager.Instance.SendToServer(new CS_WEEK_ATTENDANCE_BOOK_CHECK());
        Until(() => Told == "UIReconnectFailPopup", 30);
        // The realm is still frozen for these ten seconds, so the popup has to stay open.
        Runtime.Run(10, 1 / 60.0);
        Assert.Equal("UIReconnectFailPopup", Told);
        Realm.Freeze(false);
        Until(() => SceneId != "DefaultScene", 20);
        Enter();
        Until(() => GameStarter.ExtraContextData.LastOpenedToastId == "OrderLost");
        Assert.Equal("", Told);
    }

    /// <summary>The game finds a restarted realm, which has another port, by itself or when the player presses the button.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Without_a_server_the_player_is_asked_and_the_game_goes_on_when_there_is_one(bool presses)
    {
        StartGame();
        StartRealm();
        Enter();
        Realm!.Dispose();
        Until(() => Told == "UIReconnectFailPopup", 120);
        if (presses)
        {
            // No realm runs yet, so this attempt cannot succeed and leads to the second popup.
            Press("button1");
            Until(() => Told == "UINetwokReconnectPopup");
        }
        StartRealm();
        Until(() => SceneId != "DefaultScene", 10);
        Enter();
        Assert.Equal("", Told);
        // The error is logged only by the attempt that the button starts: it must be there when
        // the player presses, and must be missing when the game finds the realm by itself.
        Assert.Equal(presses, Errors().Contains("No server configuration"));
    }
}
