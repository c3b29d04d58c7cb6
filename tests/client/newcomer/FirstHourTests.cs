using DataCenter;
using Xunit;

namespace Verdanth.Tests;

public sealed class FirstHourTests : StoryPlayer
{
    [Fact]
    public void The_story_alone_leads_through_the_first_hour_without_a_wait_of_more_than_ten_minutes()
    {
        PlayTutorial();
        Pace = 3;
        var end = Now.AddHours(1);
        while (Now < end)
            PlayOn();

        // These guides belong to the seventh chapter, which a player who does one thing at a time and keeps the gems reaches a little
        // later.
        string[] notMet = ["Memorial", "Chapter_GuideMission_01_07", "Chapter_Castle"];
        var guides = DataContext.Tables.TutorialGuide.DataList.Select(static guide => guide.Id);
        Assert.Empty(guides.Except(notMet).Except(GuidesSeen));
        Assert.Empty(LongWaits);
        Assert.Empty(Restarts);
        Assert.Equal("", Errors());
    }
}
