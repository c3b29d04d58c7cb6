using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>The player's shield has turned a scout away.</summary>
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
