/*
 * Extends the speech row with the name and coordinates of the place that the line carries, and
 * with a button that travels to it.
 */
namespace Verdanth;

/// <summary>A player's line with a shared place. A tap on the place moves the map there.</summary>
public sealed class UIShareLocationChatItem : UIChatSpeechItem
{
    [Required]
    private UIORVEKButton _btnLocation;

    [Required]
    private Label _txTargetName,
        _txPosition;

    public override void SetData(ChatDataBase line)
    {
        base.SetData(line);
        // The base call above sets Line, so it must come first. The line must carry a position, or
        // GetChatPositionTargetName gets null.
        var place = Line!.Position!;
        _txTargetName.Text = Markup.Literal(ChatUtil.GetChatPositionTargetName(place));
        _txPosition.Text = place.GetPositionText();
    }

    protected override void CheckBindings()
    {
        base.CheckBindings();
        _btnLocation.OnClick.Listen(Life, OnClickButton);
    }

    private void OnClickButton()
    {
        if (Line?.Position is { } place)
            WorldTravel.GoTo(place.socialId, place.GetPosition(), CameraActionTargetType.PositionInMail);
    }
}
