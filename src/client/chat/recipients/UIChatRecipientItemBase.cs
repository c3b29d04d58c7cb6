/*
 * Shows one player and passes a tap on as OnClickedEvent. The tap itself does not change the
 * selection mark; that happens only through OnSelected and OnDeselected, so the owner of the event
 * decides which row is marked.
 */
namespace Verdanth;

/// <summary>The row of a player, in a list from which one player is chosen.</summary>
public sealed class UIChatRecipientItemBase : UIWidget, OrvekScrollListWidget
{
    [Required]
    private UIUserThumbnailWidget ThumbnailWidget;

    [Required]
    private Label UserName;

    [Required]
    private SceneObject SelectObject;

    [Required]
    private UIORVEKButton Button;

    public Action<OrvekScrollListWidget>? OnClickedEvent { get; set; }

    public void SetData(ChatUserInfo player)
    {
        ThumbnailWidget.UpdateProfileImage(player.profileImageIndex);
        ThumbnailWidget.Interactable = false;
        UserName.Text = Markup.Literal(ChatUtil.NameWithServer(player.name, player.socialId));
    }

    public void OnSelected() => SelectObject.Active = true;

    public void OnDeselected() => SelectObject.Active = false;

    protected override void CheckBindings()
    {
        base.CheckBindings();
        // Reads the event at the time of the tap, so it may be set or replaced after this binding;
        // while it is null, a tap does nothing.
        Button.OnClick.Listen(Life, () => OnClickedEvent?.Invoke(this));
    }
}
