using DataCenter;

namespace Verdanth;

/// <summary>Keeps the player's level in every research, and starts the next ones.</summary>
public sealed class ResearchManager : WorkManager<ResearchManager, ResearchJob>
{
    private OrderedDictionary<string, ResearchData>? _researchDatas;

    /// <summary>Raised when a research begins that takes time, not for one that gems buy at once. The tutorial reacts to it.</summary>
    public Signal<ResearchData> OnResearchStarted { get; } = new();

    /// <summary>Every research, in the table's order.</summary>
    public IEnumerable<ResearchData> AsEnumerable => ResearchDatas.Values;

    /// <summary>The academy's job; null for none. A finished job stays until it is collected.</summary>
    public ResearchJob? RunningTimeJob => TimeJobManager.Instance.FindFirstJob<ResearchJob>();

    /// <summary>The research of `RunningTimeJob`. Null also when the tables don't have that research.</summary>
    public ResearchData? RunningTimeJobResearchData => RunningTimeJob is { } job ? Find(job.ResearchTempleteId) : null;

    public bool IsRunning => RunningTimeJob is not null;
    public bool IsDone => RunningTimeJob?.IsDone() == true;

    /// <summary>Whether the academy is free and an unlocked research has a next level.</summary>
    public bool IsResearchRunnable => !IsRunning && AsEnumerable.Any(static one => !one.IsMaxLevel && one.IsResearchCondition);

    public Building? AcademyBuilding => ConstructionManager.Instance.FindBuilding(EBuildingType.Academy);

    // Created at the first use, since this manager exists before the tables are loaded.
    private OrderedDictionary<string, ResearchData> ResearchDatas => _researchDatas ??= CreateResearchData();

    public ResearchData? Find(string id) => ResearchDatas.GetValueOrDefault(id);

    public ResearchData? Find(int templateId) =>
        DataContext.Tables.Research.GetDataNodeByIndex(templateId) is { } row ? Find(row.Id) : null;

    /// <summary>
    /// Whether the player has that level of a research. While the academy works on the next level, the one before it does not count.
    /// </summary>
    public bool IsResearched(string reserachId, string researchLevelId)
    {
        if (Find(reserachId) is not { } research || DataContext.Tables.ResearchLevel.GetDataNode(researchLevelId) is not { } need)
            return false;
        return research.IsResearchRunning ? research.Level > need.Level : research.Level >= need.Level;
    }

    /// <summary>
    /// Returns the research to show first: if possible one that meets its next level's conditions, among those an unlocked one, and among
    /// those one with a next level.
    /// </summary>
    public ResearchData? GetFirstResearchable() =>
        AsEnumerable
            .OrderByDescending(static one => one.ResearchLevelConditions.TrueForAll(static need => need.Condition))
            .ThenByDescending(static one => one.IsResearchCondition)
            .ThenBy(static one => one.IsMaxLevel)
            .ThenBy(static one => one.TemplateId)
            .FirstOrDefault();

    public void OnSC_INIT_RESEARCH_DATA(SC_INIT_RESEARCH_DATA message)
    {
        foreach (var research in AsEnumerable)
            research.SetLevel(0);
        UpdateData(message.researches);
        GovernorManager.Instance.SetGodPower(EGodPowerType.ResearchGodPower, () => AsEnumerable.Sum(static one => (long)one.GodPower));
    }

    public void OnSC_CHANGE_RESEARCH_DATA(SC_CHANGE_RESEARCH_DATA message)
    {
        UpdateData(message.added.Concat(message.updated));
        GovernorManager.Instance.UpdateGodPower();
    }

    /// <summary>Begins the next level of a research, or buys it at once for gems. True when the server has agreed.</summary>
    public async Task<bool> StartUpgrade(ResearchData research, bool instant)
    {
        var request = new CS_RESEARCH_LEVEL_UP { templateId = research.TemplateId, byInstant = instant };
        var reply = await NetworkManager.Instance.Send<SC_RESEARCH_LEVEL_UP>(request);
        if (reply?.result != EResultCS.Success)
            return false;
        if (instant)
        {
            GovernorManager.Instance.UpdateGodPower();
            TellKnown(research);
        }
        else
            OnResearchStarted.Raise(research);
        return true;
    }

    public void FocusResearchBuildling()
    {
        if (AcademyBuilding is { } academy)
            CameraManager.Instance.FocusTo(academy).Forget();
    }

    protected override bool IsWorkplace(EBuildingType type) => type == EBuildingType.Academy;

    protected override void TellDone(ResearchJob job)
    {
        if (Find(job.ResearchTempleteId) is { } research)
            UIToastManager.Instance.ShowToastFormat("ResearchCompelete", research.Level + 1, research.Name);
    }

    protected override void TellReceived(ResearchJob job)
    {
        if (Find(job.ResearchTempleteId) is { } research)
            TellKnown(research);
    }

    private static void TellKnown(ResearchData research) =>
        UIToastManager.Instance.ShowToastFormat("ResearchCompeleteObtain", research.Level, research.Name);

    private void UpdateData(IEnumerable<NetworkMessage.ResearchData> records)
    {
        foreach (var record in records)
            Find(record.templateId)?.SetLevel(record.level);
        Changed();
    }

    private static OrderedDictionary<string, ResearchData> CreateResearchData()
    {
        var levels = DataContext.Tables.ResearchLevel.DataList.OrderBy(static row => row.Level).ToLookup(static row => row.ResearchId);
        OrderedDictionary<string, ResearchData> all = [];
        foreach (var row in DataContext.Tables.Research.DataList)
            all[row.Id] = new ResearchData(row, [.. levels[row.Id]]);
        return all;
    }
}
