/*
 * Fills itself from VipInfo as it opens and takes no data from its caller, so the new level must
 * be stored there before Open is called.
 */
namespace Verdanth;

/// <summary>Tells the player of the VIP level that has just been reached, and of its bonuses.</summary>
public sealed class UIVipPopupLevelUp : UIPopupBase
{
    [Required]
    private UIBaseItemList _bonuses;
    private Picture? _image;
    private Label? _levelText;

    public static void Open() => UIManager.Instance.OpenPopupAsync("UIVipPopupLevelUp");

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        // With no row for the level, the image, the texts, the bonuses and the sound are all
        // skipped.
        if (MyCharacterContextManager.Instance.Vip.GetCurVipData() is not { } row)
            return;
        _image.SetSpriteSafe(Assets.Get<Sprite>(row.ImagePath).EndWith(_disposables).Value);
        _levelText.SetTextSafe(StringUtil.FormatUI("VipLevelName", row.Level));
        _bonuses.AddOrUpdateItems<UIVipBuffListItem>(row.StatDataList.Length, (i, line) => line.SetData(row.StatDataList[i]));
        SoundEventContainer.Play("ui_level_up");
    }
}
