/*
 * Works out how far the player is in one growth fund and which rewards wait. The constructor joins
 * three sources: the fund's quest rows, the attainment in GrowthFundQuests, and the last reward
 * taken on each track, kept by SpecialPackageProcessor. The results go into a list of phases that
 * is not changed afterwards, and the open check, the badge count and the state lookup read only
 * that list. SpecialPackageProcessor.InitPages builds new page objects after changes, so a page
 * object held across a rebuild keeps its old states.
 */
using static Verdanth.EGrowthFundRewardState;
using FundRow = DataCenter.GrowthFundQuest.DataNode;
using SpecialRow = DataCenter.PageSpecialPackage.DataNode;

namespace Verdanth;

/// <summary>
/// The page of a growth fund. Each level has a free and a premium reward, taken in order. The page closes when both rewards of the last
/// level are taken.
/// </summary>
public sealed class GrowthFundPageData : SpecialPackagePageData
{
    private readonly FundRow _fund;
    private readonly List<GrowthFundPhaseData> _phaseDataList = [];

    public GrowthFundPageData(SpecialRow row, FundRow fund, SpecialPackageDataContext context)
        : base(row)
    {
        _fund = fund;
        SpecialPackageDataContext = context;
        var record = Packages.Special.GetGrowthFundData(TemplateId);
        IsPremiumRegistered = record?.premiumRegister == true;
        var previousLevel = 0;
        // Ascending order matters: previousLevel takes the level of the phase before, and IsOpen
        // treats the last phase as the end of the fund.
        foreach (var quest in fund.QuestList.OrderBy(static quest => quest.UiLevel))
        {
            var free = StateOf(quest, record?.lastFreeRewardTId);
            // The record is not null here, because IsPremiumRegistered is only true when there is
            // one.
            var premium = IsPremiumRegistered ? StateOf(quest, record!.lastPremiumRewardTId) : EGrowthFundRewardState.Lock;
            _phaseDataList.Add(new GrowthFundPhaseData(TemplateId, quest, previousLevel, free != QuestUnCleared, free, premium));
            previousLevel = quest.UiLevel;
        }
    }

    public override int TemplateId => _fund.TemplateId;
    public SpecialPackageDataContext SpecialPackageDataContext { get; }

    /// <summary>True when the player has bought the fund's package and opened its box.</summary>
    public bool IsPremiumRegistered { get; }

    public IReadOnlyList<GrowthFundPhaseData> GetGrowthFundPhaseDataList() => _phaseDataList;

    public EGrowthFundRewardState GetRewardState(int questTId, EGrowthFundQuestRewardType type) =>
        _phaseDataList.Find(phase => phase.Quest.TemplateId == questTId)?.StateOf(type) ?? QuestUnCleared;

    /// <summary>
    /// An empty list does not match the pattern, so a fund without levels stays closed.
    /// </summary>
    public override bool IsOpen() => _phaseDataList is [.., not { FreeRewardState: Obtained, PremiumRewardState: Obtained }];

    /// <summary>
    /// Counts rewards, not levels: a level with both rewards waiting adds 2.
    /// </summary>
    public override int GetPageReddot() =>
        _phaseDataList.Count(static phase => phase.FreeRewardState == Obtainable)
        + _phaseDataList.Count(static phase => phase.PremiumRewardState == Obtainable);

    public override bool HasGift => GetPageReddot() > 0;

    private EGrowthFundRewardState StateOf(DataCenter.GrowthFundQuest.QuestNode quest, int? lastRewardedTId)
    {
        if (Packages.GrowthFundQuests.GetGrowthFundQuestAttainmentData(TemplateId, quest.TemplateId)?.IsCompelete != true)
            return QuestUnCleared;
        // Only the last reward taken is stored, so a cleared level at or below it counts as taken.
        // With levels 5, 10 and 15 cleared and 10 taken last, 5 and 10 are Obtained and 15 is
        // Obtainable. No last reward, or an unknown one, gives level 0.
        var lastLevel = _fund.QuestList.FirstOrDefault(one => one.TemplateId == lastRewardedTId)?.UiLevel ?? 0;
        return lastLevel < quest.UiLevel ? Obtainable : Obtained;
    }
}
