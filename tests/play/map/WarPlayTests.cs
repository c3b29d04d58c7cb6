/*
 * Stages wars with cheats and checks how the player is told of them: on the map, abroad, in an
 * adventure and in the lists. Open is the common step: it waits for a button, presses it, waits
 * for what should appear and takes a picture. Its calls form chains, in which what one call brings
 * up holds the button for the next.
 */
using ClientNetwork;
using Engine;
using NetworkMessage;
using Verdanth;
using Xunit;

namespace Tests.Play;

/// <summary>Warnings, rallies and memorials as a player sees them.</summary>
public sealed class WarPlayTests : GameTest
{
    public WarPlayTests()
        : base(grown: true)
    {
        Until(() => VillageManager.IsCreated && VillageManager.Instance.MyVillageInitialized, 60);
        Wait(1);
        Cheat("FogAllClear");
        CameraManager.Instance.DistanceFromViewPoint = 600;
        Runtime.Run(3, 0.1);
    }

    private void Open(string button, string seen, string picture)
    {
        // Waiting for the button first matters for warnings, which appear only some time after the
        // cheat.
        Until(() => Seen(button) is not null, what: button);
        Press(button);
        Until(() => Seen(seen) is not null, what: seen);
        Wait(0.5);
        Picture($"war/{picture}");
    }

    [Fact]
    public void Warnings_glow_and_are_listed()
    {
        foreach (var move in new[] { "Support", "Attack", "Scout" })
        {
            Cheat("NeighbourWar", move);
            Runtime.Run(1.3, 0.1);
        }
        Wait(0.5);
        Picture("war/glow");
        Open("warnAttack", "UIEarlyWarningPopup", "warnings");
        var rows = Find("UIEarlyWarningPopup").FindAllBelow<UIEarlyWarningListItem>().ToList();
        // Needs at least two warnings. Only the second row is tapped, so the untouched first one
        // serves as the measure for its unfolded height.
        Tap(PlaceOf(rows[1].Owner));
        Wait(0.3);
        Picture("war/warnings-unfolded");
        Assert.True(rows[1].Owner.MakeRect().Size.Y > rows[0].Owner.MakeRect().Size.Y);
    }

    [Fact]
    public void A_guest_of_another_kingdom_is_warned_and_led_home()
    {
        Cheat("NeighbourWar", "Attack");
        CameraManager.Instance.Zoom(4000, 0).Forget();
        Runtime.Run(1, 0.1);
        Open("worlds", "WorldCell", "worlds");
        // A fixed point on the screen, so it depends on the layout of the world list.
        Tap(new System.Numerics.Vector2(640, 520));
        Open("visit", "HUDVisit", "guest");
        Runtime.Run(6, 0.1);
        Picture("war/guest-glow");
        Open("warnAttack", "UIEarlyWarningPopup", "guest-warnings");
        Press("goal");
        // Leaving the guest's view takes a scene change, hence the limit of 60; the warning must
        // be there again afterwards.
        Until(() => Seen("DefaultScene") is not null && Seen("warnAttack") is not null, 60);
        Assert.Equal(SocialServerManager.ESocialState.World, SocialServerManager.Instance.SocialState);
    }

    [Fact]
    public void An_attack_is_announced_in_an_adventure()
    {
        Open("adventure", "Challenge", "adventure-map");
        Open("Challenge", "StartStage", "adventure-stage");
        Cheat("NeighbourWar", "Attack");
        Runtime.Run(12, 0.1);
        Picture("war/adventure-warning");
        Open("warnAttack", "UIEarlyWarningPopup", "adventure-warnings");
        // Just one attack was staged, so exactly one row may be listed.
        Assert.Single(Find("UIEarlyWarningPopup").FindAllBelow<UIEarlyWarningListItem>());
    }

    [Fact]
    public void Rallies_are_listed_with_their_members()
    {
        Cheat("NeighbourWar", "AllyRally");
        Cheat("NeighbourWar", "RallyOnAlly");
        Runtime.Run(20, 0.5);
        Picture("war/rally-button");
        Open("rallies", "UIRallyPopup", "rallies");
        // Opens the first rally directly instead of through the list; ElementAt throws if neither
        // cheat has produced one.
        UIRallyInfoPopup.Open(RallyManager.Instance.RallyInfos.ElementAt(0));
        Wait(0.6);
        Picture("war/rally-details");
        Assert.NotEmpty(Find("UIRallyInfoPopup").FindAllBelow<UIRallyAllyMemberListItem>());
    }

    [Fact]
    public void A_memorial_is_woken_and_its_blessing_shown()
    {
        // Single throws unless exactly one memorial is still inactive. The same object is then
        // watched until its state changes.
        var memorial = MemorialManager.Instance.Memorials.Single(one => one.State == EMemorialState.Deactive);
        CameraManager.Instance.MoveToTargetFieldObjectAndSelect(memorial).Forget();
        Until(() => Seen("wake") is not null);
        Wait(0.5);
        Picture("war/memorial");
        Open("blessings", "UIMemorialInfoPopup", "memorials");
        UIManager.Instance.CloseAll();
        ScoutManager.RequestMemorialWork(ScoutManager.Instance.Scouts[0], memorial);
        // Gives the scout up to 60 rounds of 5 seconds, 300 in all, to arrive. Running out does
        // not fail here; the missing progress display does, at the end.
        for (var i = 0; i < 60 && memorial.State != EMemorialState.Activating; i++)
            Runtime.Run(5, 0.5);
        Runtime.Run(10, 0.5);
        Picture("war/memorial-waking");
        Assert.NotNull(Seen("MemorialProgress"));
    }
}
