using DataCenter;
using DataCenter.BattlePass;

namespace Verdanth;

/// <summary>The missions of the running battle pass: those of the season, and those of today.</summary>
public sealed class BattlePassQuests
{
    private readonly OrderedDictionary<int, BattlePassQuestAttainmentData> _missions = [];

    public Signal OnQuestUpdated { get; } = new();

    public IEnumerable<BattlePassQuestAttainmentData> All => _missions.Values;

    private static MissionGroupNode? Group => BattlePassManager.Instance.MissionGroup;

    /// <summary>Builds the missions. `OnQuestUpdated` is not raised, since the pass signals its own beginning.</summary>
    public void InitializeQuest()
    {
        _missions.Clear();
        AddTodays();
    }

    /// <summary>Replaces the missions of the day. Those of the season stay, with their progress.</summary>
    public void RefreshDailyPassQuests()
    {
        foreach (var mission in All.Where(static mission => !mission.IsSeason).ToArray())
            _missions.Remove(mission.TemplateId);
        if (Group is null)
            return;
        AddTodays();
        Tell();
    }

    /// <summary>Takes over the server's records. A mission that is not listed yet is added, unless its reward has been claimed.</summary>
    public void InitializeQuestFromServer(IEnumerable<BattlePassAttainData> records)
    {
        if (Group is not { } group)
            return;
        foreach (var record in records)
        {
            if (!record.rewarded && group.GetMissionNode(record.missionTemplateId) is { } row)
                Add(row);
            _missions.GetValueOrDefault(record.missionTemplateId)?.UpdateAchieve(record);
        }
        Tell();
    }

    private void AddTodays()
    {
        var today = BattlePassManager.Instance.CurrentBattlePassDay;
        foreach (var row in Group?.MissionList ?? [])
            if (row.MissionType != EBattlePassMissionType.DailySpecial || row.DayList.Any(day => day.DayNumber == today))
                Add(row);
    }

    private void Add(MissionNode row) =>
        _missions.TryAdd(row.TemplateId, new BattlePassQuestAttainmentData(row) { IconResourcePath = row.Icon });

    private void Tell()
    {
        ReddotManager.Instance.Refresh([
            ReddotTagHelper.BattlePassMissionTag,
            ReddotTagHelper.BattlePassAllMissionTag,
            ReddotTagHelper.BattlePassAllTag,
        ]);
        OnQuestUpdated.Raise();
    }
}
