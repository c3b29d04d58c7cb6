/*
 * Binds fixed titles and the detail's address first; the body has to wait for the detail, which
 * holds the id of the nest's row.
 */
using DataCenter;

namespace Verdanth;

/// <summary>The mail with the rewards of a rally against a nest of monsters.</summary>
public sealed class RallyRewardMailData : MailData<RallyRewardMailSchema, RallyRewardMailDetailSchema>
{
    public override void InitMailViewModel()
    {
        base.InitMailViewModel();
        BindFirstTitle("GetMonsterNestReward");
        BindSecondTitle("GetMonsterNestReward");
    }

    protected override void OnSummary(RallyRewardMailSchema summary) => BindDetailAddress(summary.detailUrl);

    protected override void OnDetail(RallyRewardMailDetailSchema detail)
    {
        // The name's key is built from the level: level 3 gives monsterNest_3. Without a row, no
        // body is bound here.
        if (Tables.FieldObjectMonsterNestLevel.GetDataNodeByIndex(detail.rallyTargetTemplateId) is { } nest)
            BindBody("MonsterNestReward", StringTable.GetNpcNameString($"monsterNest_{nest.Level}"));
    }
}
