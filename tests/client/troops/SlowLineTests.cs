/*
 * Holds back the messages that the realm sends to the player and checks that marches, scouts and
 * popups still end as they should. Each test calls MakeLineSlow where the lateness should begin,
 * then presses on while Runtime.Run or Until moves time forward, so new input meets answers that
 * are still under way. Results are read once the late answers have had time to arrive, together
 * with Errors(), which must be empty.
 */
using Engine;
using NetworkMessage;
using OBase.Network;
using Xunit;

namespace Verdanth.Tests;

/// <summary>Tests sending troops and scouts while the server's answers come late.</summary>
public sealed class SlowLineTests : ArmyTest
{
    private void MakeLineSlow(double seconds) =>
        InRealm(player =>
        {
            // Holds messages whose wait is over, by reference, so that two with equal content are
            // delayed separately.
            var due = new HashSet<INetworkSerializable>(ReferenceEqualityComparer.Instance);
            player.Twist = message =>
            {
                // The second Send passes through Twist again. Its entry lets the message out this
                // time and is used up; without it the message would be put off forever.
                if (due.Remove(message))
                    return message;
                Realm!.After(
                    TimeSpan.FromSeconds(seconds),
                    () =>
                    {
                        due.Add(message);
                        player.Send(message);
                    }
                );
                return null;
            };
        });

    [Theory]
    [InlineData(2, 1.5, false)]
    [InlineData(3, 0.5, false)]
    [InlineData(2, 0.25, true)]
    public void Of_two_troops_that_are_sent_quickly_one_after_the_other_both_set_out(double late, double between, bool gathersFirst)
    {
        var first = gathersFirst ? LookAtWood() : LookAtMonster();
        // Leaves out the first target, which may itself be the nearest level 1 monster.
        var second = LookAtNearest(one => one is NPCData { npcLevel: 1 } && one.objectId != first.ObjectId);
        var troops = 0;
        using var listening = new Lifetime();
        TroopManager.Instance.OnMyTroopSpawned.AddListener(_ => troops++).EndWith(listening);
        MakeLineSlow(late);
        foreach (var target in new[] { first, second })
        {
            UITroopProcessionLayerPopup.Open(target.Position, target, ETargetType.Action).Forget();
            Press("marchNow");
            // With late 2 and between 1.5, the loop goes on half a second before an answer to this
            // press can come.
            Runtime.Run(between, 1 / 30d);
        }
        Until(() => troops == 2);
        Assert.Equal("", Errors());
    }

    [Fact]
    public void A_troop_that_is_being_formed_is_not_followed_by_the_proposed_one()
    {
        var target = LookAtMonster();
        UITroopProcessionLayerPopup.Open(target.Position, target, ETargetType.Action).Forget();
        Until(() => Seen("marchNow") is not null);
        // Slowed only now, so that the popup itself opens without delay.
        MakeLineSlow(2);
        Press("organize");
        Press("marchNow");
        Until(() => Seen("UIOrganizeTroopPopup") is not null);
        Runtime.Run(1, 1 / 30d);
        UIManager.Instance.GetLastOpenedPopup()!.Close();
        // Six seconds outlast the delay of two, so a march that was still pending would have set
        // out by now.
        Runtime.Run(6, 1 / 30d);
        Assert.Equal((0, ""), (TroopsOut, Errors()));
    }

    [Theory]
    [InlineData(1)]
    [InlineData(3)]
    public void Of_two_scouts_too(double late)
    {
        MakeLineSlow(late);
        var (home, fog) = (MyCharacterContextManager.Instance.CityPosition, FogManager.Instance.FogData);
        var near = FogData.CentreOf(fog.FindNearestFogIndex(home, new HashSet<Vector2Int>())!.Value);
        // The first scout's whole block is excluded, so the second place lies in other fog.
        var uncovered = ScoutManager.GetBlockAt(near).IndexDataGroup.ToHashSet();
        foreach (var place in new[] { near, FogData.CentreOf(fog.FindNearestFogIndex(home, uncovered)!.Value) })
        {
            UIScoutProcessionLayerPopup.Open(place, null);
            Press("send");
        }
        Runtime.Run(10, 1 / 30d);
        Assert.Equal((2, ""), (ScoutManager.Instance.Scouts.Count(static one => one.IsProgress), Errors()));
    }

    [Fact]
    public void A_window_that_asks_first_opens_once_and_not_over_another_screen()
    {
        MakeLineSlow(1.4);
        RallyManager.Instance.OpenRallyPopup().Forget();
        Runtime.Run(0.5, 1 / 30d);
        RallyManager.Instance.OpenRallyPopup().Forget();
        Runtime.Run(4, 1 / 30d);
        Assert.Equal("UIRallyPopup", Told);
        UIManager.Instance.GetLastOpenedPopup()!.Close();
        // Longer than the delay of 1.4 seconds, so a second popup from the repeated call would
        // show here.
        Runtime.Run(2, 1 / 30d);
        Assert.Equal("", Told);
        RallyManager.Instance.OpenRallyPopup().Forget();
        UIRankingPopup.Open().Forget();
        // The scene changes after 0.5 seconds, before the answers that both popups wait for.
        Runtime.Run(0.5, 1 / 30d);
        UISceneManager.Instance.OpenScene("Pub").Forget();
        Runtime.Run(6, 1 / 30d);
        Assert.Equal(("", ""), (Told, Errors()));
    }
}
