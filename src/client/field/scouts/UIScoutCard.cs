/*
 * Fills the card from one scout, then polls that scout in `OnFrame` and redraws icon and text only
 * when its state or whole seconds left have changed.
 */
namespace Verdanth;

/// <summary>Shows a scout's face, name and state, and the time until the state ends. It updates itself.</summary>
public sealed class UIScoutCard : Component
{
    [Required]
    private UIStuffIcon _scoutStuffIcon;

    [Required]
    private Picture _stateImage;

    [Required]
    private Label _scoutNameText;

    [Required]
    private Label _stateText;

    private ScoutData? _scout;
    private (NetworkMessage.EScoutState State, int Seconds)? _shown;

    public void SetData(ScoutData scout)
    {
        _scout = scout;
        // Forgets the last drawn pair; otherwise `OnFrame` would skip a new scout whose state and
        // seconds equal the previous one's.
        _shown = null;
        _scoutStuffIcon.SetDataByScout(scout.Node).Apply();
        _scoutNameText.Text = scout.GetName();
        OnFrame();
    }

    protected override void OnFrame()
    {
        if (_scout is null || GameStarter.GameWillExit)
            return;
        var left = _scout.ScoutTroop?.GetTimeLeft() ?? TimeSpan.Zero;
        // The cast drops fractions: 65.9 and 65.2 seconds both give 65, so no redraw happens
        // between them.
        var now = (_scout.State, (int)left.TotalSeconds);
        if (now == _shown)
            return;
        _shown = now;
        _stateImage.Sprite = _scout.GetStateIcon();
        var state = _scout.GetStateUIString();
        _stateText.Text = left > TimeSpan.Zero ? $"{state}  {FieldObjectTimeUtil.GetCountDownText(left)}" : state;
    }
}
