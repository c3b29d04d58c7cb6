using DataCenter;

namespace Verdanth;

/// <summary>A player's portrait, wherever one is shown. Its template is `UserThumbnail`, for all sizes.</summary>
public sealed class UIUserThumbnailWidget : UIWidget
{
    private readonly AssetSlot<Sprite> _portrait = new();

    /// <summary>The button of the portrait. Each screen decides what a tap does.</summary>
    public UIORVEKButton? IconButton;
    public Picture? IconImage;
    public Picture? FrameImage;

    public Sprite? Icon
    {
        get => IconImage.OrNull()?.Sprite;
        set => IconImage.SetSpriteSafe(value);
    }

    public Sprite? Frame
    {
        get => FrameImage.OrNull()?.Sprite;
        set => FrameImage.SetSpriteSafe(value);
    }

    /// <summary>Whether the portrait takes taps. Otherwise they reach what is behind it, such as a list's row.</summary>
    public bool Interactable
    {
        get => IconButton.OrNull()?.Enabled == true;
        set => IconButton.OrNull()?.Enabled = value;
    }

    /// <summary>Shows a player's portrait. An unknown index shows a neutral one.</summary>
    public void UpdateProfileImage(int profileIndex)
    {
        var table = DataContext.Tables.ProfileImage;
        if ((table.GetDataNode(profileIndex) ?? table.GetDataNode(0)) is { } row)
            Icon = _portrait.Get(row.ImagePath, Life);
    }

    /// <summary>Shows any picture, such as a monster's.</summary>
    public void UpdateProfileImage(Sprite? sprite) => Icon = sprite;
}
