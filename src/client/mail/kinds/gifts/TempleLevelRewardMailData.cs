using DataCenter;

namespace Verdanth;

/// <summary>The mail with the gift for a new level of the temple.</summary>
public sealed class TempleLevelRewardMailData : MailData<TempleLevelRewardMailSchema>
{
    public override void InitMailViewModel()
    {
        base.InitMailViewModel();
        BindFirstTitle("TempleLevelReward");
    }

    protected override void OnSummary(TempleLevelRewardMailSchema summary)
    {
        BindSecondTitle("TempleLevelReward", summary.templeLevel);
        BindBody($"TempleLevelReward_{summary.templeLevel}");
    }
}
