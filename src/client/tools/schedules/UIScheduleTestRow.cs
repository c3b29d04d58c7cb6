/*
 * Shows one schedule as plain text with an optional button, and can be filled again with another
 * schedule at any time.
 */
namespace Verdanth;

/// <summary>A row with the numbers of one schedule.</summary>
public sealed class UIScheduleTestRow : UIWidget
{
    [Required]
    private Label _text;

    [Required]
    private UIORVEKButton _button;

    private Action? _receive;

    /// <summary>Without `receive`, the row has no button.</summary>
    public void SetData(ScheduleData schedule, Action? receive)
    {
        _receive = receive;
        _button.Owner.Active = receive is not null;
        _text.Text =
            $"round : {schedule.round}, templateId : {schedule.templateId}, "
            + $"contentsTemplateId : {schedule.contentsTemplateId}, contentsType : {schedule.contentsType}";
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        // Listens once and looks up the action at the click, so a refilled row runs its newest
        // action and not an earlier one.
        _button.OnClick.Listen(Life, () => _receive?.Invoke());
    }
}
