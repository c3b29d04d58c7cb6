using DataCenter;

namespace Verdanth;

/// <summary>A line of the log: the owner of a troop that came to the player's city, its number of soldiers, and the time.</summary>
public sealed class UIAllianceSupportTroopLogListItem : UIWidget
{
    [Required]
    private Label _nameText,
        _amountText,
        _timeText;

    public void SetData(AllianceSupportTroopLogData logData)
    {
        _nameText.Text = Markup.Literal(logData.characterName);
        _amountText.Text = logData.soldierAmount.ToThousandSeperated();
        _timeText.Text = TimeStringFormatter.GetTimeString(logData.logDate, TimeStringFormatter.ETimeFormat.TimeAgo);
    }
}
