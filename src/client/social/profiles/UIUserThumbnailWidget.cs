using DataCenter;
using Engine;

namespace Verdanth;

/// <summary>A player's portrait, wherever one is shown. Its template is `UserThumbnail`, in any size.</summary>
public sealed class UIUserThumbnailWidget : UIWidget
{
    private readonly AssetSlot<Sprite> _portrait = new();

    /// <summary>Screens bind their own taps to it.</summary>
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

    /// <summary>A portrait that takes no taps lets them through to its row.</summary>
    public bool Interactable
    {
        get => IconButton.OrNull()?.Enabled == true;
        set => IconButton.OrNull()?.Enabled = value;
    }

    /// <summary>An index without a row shows nobody in particular.</summary>
    public void UpdateProfileImage(int profileIndex)
    {
        var table = DataContext.Tables.ProfileImage;
        if ((table.GetDataNode(profileIndex) ?? table.GetDataNode(0)) is { } row)
            Icon = _portrait.Get(row.ImagePath, Life);
    }

    /// <summary>For what is no player, such as a monster.</summary>
    public void UpdateProfileImage(Sprite? sprite) => Icon = sprite;
}
