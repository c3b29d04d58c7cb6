/*
 * Turns the summary of a first conquest into texts, rewards and, for a crack or pass, SvS points.
 * Map index, object type and spawn id are first resolved to a template id, which then selects the
 * row in the table for that type. The local functions share the summary and this id, so each case
 * only supplies its name and rows.
 */
using DataCenter;

namespace Verdanth;

/// <summary>
/// The mail with the reward for the first conquest of a crack, pass or sanctuary. The rewards are those in the table row of that place.
/// </summary>
public sealed class RewardFirstOccupyMailData : MailData<FieldObjectFirstOccupyRewardSchema>
{
    protected override void OnSummary(FieldObjectFirstOccupyRewardSchema summary)
    {
        var templateId = MailUtil.GetSpawnId(summary.mapIndex, summary.type, summary.spawnTemplateId);
        // Set before the switch, so a type without a case, or a crack or pass without a row, ends
        // with no rewards.
        SetMailRewards([]);
        switch (summary.type)
        {
            // The lookup is part of the guard: without a crack row no case matches, and no texts
            // are bound.
            case EFieldObjectType.Crack when Tables.FieldObjectCrack.GetDataNodeByIndex(templateId) is { } crack:
                BindName(StringTable.GetCrackNameString(crack.Id));
                BindSpoils(crack.FirstOccupationRewardList.OrderBy(static row => row.Index));
                BindPoints([
                    .. crack.FirstOccupationSvSPointRewardList.Select(static row => new SVSPointInfo(row.SvsPointType, row.Amount)),
                ]);
                break;
            case EFieldObjectType.Pass when Tables.FieldObjectPass.GetDataNodeByIndex(templateId) is { } pass:
                BindName(StringTable.GetPassNameString(pass.Id));
                BindSpoils(pass.FirstOccupationRewardList.OrderBy(static row => row.Index));
                BindPoints([
                    .. pass.FirstOccupationSvSPointRewardList.Select(static row => new SVSPointInfo(row.SvsPointType, row.Amount)),
                ]);
                break;
            // The name is a fixed UI string, so the first title and body are bound even without a
            // row; only the second title and rewards need one.
            case EFieldObjectType.LokiSanctuary:
                BindName(StringTable.GetUIString("LokiSanctuaryName"));
                if (Tables.FieldObjectLokiSanctuary.GetDataNodeByIndex(templateId) is { } sanctuary)
                    BindSpoils(sanctuary.FirstOccupationRewardList.OrderBy(static row => row.Index));
                break;
        }

        void BindName(string? name)
        {
            // The type is part of the key: a pass uses PassFirstOccupationReward.
            BindFirstTitle($"{summary.type}FirstOccupationReward", name);
            BindBody($"{summary.type}FirstOccupationReward", name);
        }

        void BindSpoils(IEnumerable<IStuff> rows)
        {
            BindSecondTitle("FirstOccupationReward", OccupiedBuildingExtentions.GetOccupiedBuildingSubTypeName(summary.type, templateId));
            SetMailRewards(MailUtil.ToRewards(rows));
        }

        void BindPoints(List<SVSPointInfo> points) => Bind(EMailCommonPropertyID.SVSPointRewards, () => points);
    }
}
