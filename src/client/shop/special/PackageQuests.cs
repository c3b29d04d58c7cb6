namespace Verdanth;

/// <summary>The quests that belong to packages. Only those that came at the login are known.</summary>
public sealed class PackageQuests
{
    private readonly Dictionary<int, PackageQuestAttainmentData> _packageQuestDataById = [];

    public Signal<PackageQuestData> OnPackageQuestInitialized { get; } = new();
    public Signal<PackageQuestUpdateData> OnPackageQuestUpdated { get; } = new();

    /// <summary>Raised after each list of changes from the server, even if none of its quests is known.</summary>
    public Signal OnPackageQuestUpdateCompleted { get; } = new();

    public PackageQuestAttainmentData? GetPackageQuestAttainmentData(int templateId) => _packageQuestDataById.GetValueOrDefault(templateId);

    public bool IsAchieved(int templateId) => GetPackageQuestAttainmentData(templateId)?.IsRewardedOrHasValue() == true;

    public void Initialize(IEnumerable<PackageQuestData> records)
    {
        foreach (var record in records)
        {
            var quest = new PackageQuestAttainmentData(record);
            quest.UpdateAchieve(record);
            _packageQuestDataById[record.questTemplateId] = quest;
            OnPackageQuestInitialized.Raise(record);
        }
    }

    public void Update(IEnumerable<PackageQuestData> records)
    {
        foreach (var record in records)
        {
            if (GetPackageQuestAttainmentData(record.questTemplateId) is not { } quest)
                continue;
            quest.UpdateAchieve(record);
            OnPackageQuestUpdated.Raise(new PackageQuestUpdateData(quest.PackageQuestData, record));
        }
        OnPackageQuestUpdateCompleted.Raise();
    }
}
