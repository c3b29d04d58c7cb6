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

        Cheat("BuildingUpgradeByType", "Castle");
        Cheat("BuildingUpgradeByType", "Temple");
        Until(() => QuestManager.Instance.GetSideQuests().First()!.IsCompelete);
        Press("NextAim");
        Until(() => Seen("UIQuestPopup") is not null);
        Assert.Equal("", Errors());
    }
}
