/*
 * Checks where the card and the task shortcuts lead a player in a city, by pressing them and
 * looking at the building, window or toast that follows. Cheats bring about the situation first:
 * the story skipped, a building upgraded, or the city set on fire. Most waiting is done with
 * Until, because windows and selections take some frames to appear.
 */
using DataCenter;
using Engine;
using NetworkMessage;
using Xunit;

namespace Verdanth.Tests;

public sealed class NextAimTests : CityTest
{
    protected override bool Grown => true;

    [Fact]
    public void After_the_story_the_card_leads_to_what_the_temple_waits_for_and_later_to_the_reward()
    {
        Assert.Null(Seen("NextAim"));
        Cheat("StoryChapter", "99");
        Until(() => Seen("NextAim") is not null);
        Press("NextAim");
        Until(() => Find(EBuildingType.Castle).IsSelected);

        // These upgrades complete the first side quest, so the same card now opens the quest
        // window instead of selecting the Castle.
        Cheat("BuildingUpgradeByType", "Castle");
        Cheat("BuildingUpgradeByType", "Temple");
        Until(() => QuestManager.Instance.GetSideQuests().First()!.IsCompelete);
        Press("NextAim");
        Until(() => Seen("UIQuestPopup") is not null);
        Assert.Equal("", Errors());
    }

    [Theory]
    [InlineData(EBuildingType.InfantryTraining, "Train")]
    [InlineData(EBuildingType.Academy, "Research")]
    public void While_a_building_is_upgraded_its_task_leads_to_another_or_says_why(EBuildingType upgraded, string task)
    {
        Cheat("BuildingUpgradeByType", "Temple");
        var upgrade = ConstructionManager.Instance.Upgrade(Find(upgraded), instant: false);
        // Waits only for the call to be answered. The building is still being upgraded, which both
        // cases below depend on.
        Until(() => upgrade.IsCompleted);
        ShortcutManager.Instance.StartShortcut(DataContext.Tables.Attainment.GetDataNode(task)!.ShortcutCommand);
        // Training can move on to the archers' building, while research is expected to end in a
        // toast that gives the reason.
        if (task == "Train")
            Until(() =>
                Find(EBuildingType.ArcheryTraining).IsSelected && IndicatorManager.Instance.CurrentGuideEffectId == "ArcherTraining"
            );
        else
            Read(StringTable.GetUIToastTextString("Failed_ShowResearch_AcademyUpgrade")!);
        Assert.Equal(("", ""), (Told, Errors()));
    }

    [Fact]
    public void The_task_to_send_commanders_out_leads_to_the_expeditions()
    {
        ShortcutManager.Instance.StartShortcut(DataContext.Tables.Attainment.GetDataNode("Expedition")!.ShortcutCommand);
        Press("Dispatch");
        Read(StringTable.GetDispatchAreaNameString(DataContext.Tables.Dispatch.DataList[0].Id)!);
    }

    [Fact]
    public void A_burning_city_comes_first_and_Escape_goes_back_one_page_at_a_time()
    {
        Cheat("StoryChapter", "99");
        Cheat("CityRaid");
        // A card that is not there yet gives null, which is not true, so the wait goes on.
        Until(() => Seen("NextAim")?.FindAllBelow<Label>().Exists(static one => one.Text == StringUtil.FormatUI("NextAim_Fire")) == true);
        Press("NextAim");
        Press("SubDefender");
        Escape();
        // The first Escape closes only the inner page, and the second closes the window itself.
        Assert.Null(Seen("choice"));
        Assert.NotNull(Seen("PutOutFire"));
        Escape();
        Assert.Null(UIManager.Instance.GetLastOpenedPopup());

        UIManager.Instance.OpenPopupAsync("UIEventPopup");
        Press("EventHelp");
        Runtime.Run(0.5, 0.05);
        Escape();
        Assert.NotNull(Seen("EventHelp"));
        Escape();
        Assert.Null(UIManager.Instance.GetLastOpenedPopup());
        Assert.Equal("", Errors());
    }

    [Fact]
    public void A_fire_is_told_during_the_story_too()
    {
        Cheat("CityRaid");
        // Only the text before the first exclamation mark is looked for.
        Read(StringTable.GetUIToastTextString("CityBurns")!.Split('!')[0]);
        Press("NextAim");
        Until(() => Told == "UIBuildingWallPopup");
        Assert.NotNull(Seen("Story") ?? Seen("SmallStory"));
        // Once the player has looked at the wall, the card goes, since a fire ends by itself.
        Press("close");
        Until(() => Seen("NextAim") is null);
    }

    /// <summary>
    /// Runs 16 steps of 0.05 seconds after the key, so that a closing page is gone before the next
    /// check.
    /// </summary>
    private void Escape()
    {
        Keys.Press(Key.Escape);
        Runtime.Run(0.8, 0.05);
    }
}
