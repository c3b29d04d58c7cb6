using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>One troop that came to the player's city: whose, how large, and when.</summary>
public sealed class UIAllianceSupportTroopLogListItem : UIWidget
{
    [Required]
    private Label _nameText = null!,
        _amountText = null!,
        _timeText = null!;

    public void SetData(AllianceSupportTroopLogData logData)
    {
        _nameText.Text = Markup.Literal(logData.characterName);
        _amountText.Text = logData.soldierAmount.ToThousandSeperated();
        _timeText.Text = TimeStringFormatter.GetTimeString(logData.logDate, TimeStringFormatter.ETimeFormat.TimeAgo);
    }
}
