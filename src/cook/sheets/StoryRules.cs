/*
 * Walks the chapters, and the missions in each, from top to bottom, and reports links that do not
 * point upwards.
 */
using DataCenter.GuideMission;

namespace Cook.Sheets;

/// <summary>Checks that every chapter and every mission of the story can be reached.</summary>
internal sealed class StoryRules(ChapterNode[] chapters, Action<string, string, string> fault)
{
    public void Check()
    {
        var above = "";
        foreach (var chapter in chapters)
        {
            if ((chapter.PrevChapter ?? "") != above)
                fault("GuideMission", chapter.Id, "each chapter names the one above it as 'prevChapter', and the first names none");
            // Moves on even after a fault, so one wrong link is reported once.
            above = chapter.Id;
            CheckMissions(chapter);
        }
    }

    private void CheckMissions(ChapterNode chapter)
    {
        // Starts empty for each chapter, and a mission joins after its own check, so it cannot
        // name itself.
        HashSet<string> above = [];
        foreach (var mission in chapter.QuestList)
        {
            if (mission.PrevQuest is { } previous && !above.Contains(previous))
                fault("GuideMission", mission.Id, $"'prevQuest' must name a mission above it in its chapter, not '{previous}'");
            above.Add(mission.Id);
        }
    }
}
