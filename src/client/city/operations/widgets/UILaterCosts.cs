using DataCenter;

namespace Verdanth;

/// <summary>A small line with the costs of a level that cannot be started yet, so that the player can save up for it.</summary>
public sealed class UILaterCosts : UIWidget
{
    [Required]
    private List<UICostIcon> _costs;

    [Required]
    private Label _time;

    public void SetData(IReadOnlyList<IStuff> costs, long seconds)
    {
        _costs.ShowEach(costs, static (icon, cost) => icon.SetCost(cost));
        _time.Text = TimeStringFormatter.GetTimeString(TimeSpan.FromSeconds(seconds), TimeStringFormatter.ETimeFormat.CountDown);
    }
}
