/*
 * Plays an adventure stage from the map to the victory and on to the next chapter, through
 * presses, taps and one drag. Each step first waits with Until for the button or object that it
 * needs, since the windows come and go over several frames. Look lets the movement settle and
 * takes a numbered picture. The realm and the way into the game come from GameTest, and Field is
 * looked up anew at each use because the stage changes on the way.
 */
using Engine;
using Verdanth;
using Xunit;

namespace Tests.Play;

/// <summary>A chapter's last stage in the window, fought by dragging a troop out of its list.</summary>
public sealed class AdventurePlayTests() : GameTest(grown: true)
{
    private static AdventureFieldStateMachine Field => AdventureFieldStateMachine.Current!;

    private void Look(string name, double after = 0.8)
    {
        Wait(after);
        Picture($"adventure/{name}");
    }

    [Fact]
    public void The_boss_is_beaten()
    {
        Until(() => Seen("adventure") is not null && GameManager.Instance.IsEndLogin, 60);
        Wait(3);
        UIManager.Instance.ClosePopupAll();
        Cheat("AdventureClear", "4");
        Wait(0.5);
        Press("adventure");
        Until(() => Seen("Challenge") is not null);
        Look("1-map");
        InOtherShapes(() => AssertFillsScreen("land"));
        Press("Challenge");
        Until(() => Seen("StartStage") is not null);
        Wait(1);
        // Each of the first two slots is filled by confirming what its window offers; the last
        // line of the test counts on these two.
        for (var slot = 0; slot < 2; slot++)
        {
            Tap(PlaceOf(Find("slots").Children[slot]));
            Until(() => Seen("Confirm") is not null);
            Wait(0.6);
            Press("Confirm");
            Wait(0.6);
        }
        Press("Enemy");
        Look("2-prepare");
        // The zoom must not follow the window's shape, so it is compared in the wide, the square
        // and the first size.
        var size = Troop.ZoomFactor;
        InOtherShapes(() => Assert.Equal(size, Troop.ZoomFactor));
        var boss = Field.Stage.Enemies.Boss!;
        Tap(Lens.Main!.ToScreen(new(boss.Position, 0)));
        Until(() => Seen("UIAdventureTroopLayerPopup") is not null);
        Look("3-enemy");
        Press("StartStage");
        Look("4-signal", 1.2);
        Until(() => Seen("TroopIcon") is not null && boss.FieldObjectTroop is not null);
        Wait(0.3);
        var icon = PlaceOf(Find("TroopIcon"));
        // Drag takes a way and not a goal, hence the boss's place on the screen less the icon's.
        Drag(icon, Lens.Main.ToScreen(new(boss.Position, 0)) - icon);
        // The troop in the slot with the largest Y must take the boss as its target within 3
        // seconds, which shows that the drop gave an order.
        var highest = Field.Stage.MyTroops.OrganizedSlots.MaxBy(static slot => slot.Position.Y)!;
        Until(() => highest.FieldObjectTroop!.MoveTargetObjectId == boss.ObjectId, 3);
        Until(() => boss.FieldObjectTroop!.CurrentSoldierCount < boss.FieldObjectTroop.TotalSoldierCount * 0.7);
        Look("5-fight", 0.7);
        Until(() => Seen("CloseResult") is not null, 90);
        Look("6-victory", 1.5);
        Press("CloseResult");
        // The map goes on when the rewards of the chapter's stars are taken.
        Until(() => Seen("ClaimStars") is not null);
        while (Seen("ClaimStars") is not null)
        {
            Press("ClaimStars");
            Wait(0.6);
        }
        Until(() => Seen("Challenge") is not null);
        Look("7-dunes");
        Press("Challenge");
        Until(() => Seen("StartStage") is not null);
        Look("8-desert");
        Assert.Equal(2, Enumerable.Count(Field.Stage.MyTroops.OrganizedSlots));
    }
}
