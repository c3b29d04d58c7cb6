using Engine;

namespace Verdanth;

/// <summary>Tells the player of the VIP level that has just been reached.</summary>
public sealed class UIVipPopupLevelUp : UIPopupBase
{
    private Picture? _image;
    private Label? _levelText;

    public static void Open() => UIManager.Instance.OpenPopupAsync("UIVipPopupLevelUp");

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        if (MyCharacterContextManager.Instance.Vip.GetCurVipData() is not { } row)
            return;
        _image.SetSpriteSafe(Assets.Get<Sprite>(row.ImagePath).EndWith(_disposables).Value);
        _levelText.SetTextSafe(StringUtil.FormatUI("VipLevelName", row.Level));
        SoundEventContainer.Play("ui_level_up");
    }
}
