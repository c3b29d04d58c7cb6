using DataCenter;

namespace Verdanth;

/// <summary>The mail about another player's scout that was stopped by the player's shield.</summary>
public sealed class ScoutProtectionByPeaceShieldMailData : MailData<ScoutProtectionByPeaceShieldSchema>
{
    public override void InitMailViewModel()
    {
        base.InitMailViewModel();
        BindFirstTitle("ScoutProtectionByPeaceShield");
    }

    protected override void OnSummary(ScoutProtectionByPeaceShieldSchema summary) =>
        BindTexts("ScoutProtectionByPeaceShield", summary.scoutOwnerName, summary.targetPosition.X, summary.targetPosition.Y);
}
