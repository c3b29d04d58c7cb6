/*
 * Mirrors VipInfo on the crest, the texts and the slider, and keeps no copy of its values. Refresh
 * runs once at the start and then whenever OnVipPointChanged is raised.
 */
namespace Verdanth;

/// <summary>The player's VIP crest and points, with a button to get more points. It updates itself when the points change.</summary>
public sealed class UIVipGauge : UIShopWidget
{
    [Required]
    public Picture Crest;
    private Label? _levelText,
        _gaugeText,
        _nextLevelText;
    private Slider? _slider;
    private UIORVEKButton? _btnAddPoints;

    private static VipInfo Vip => MyCharacterContextManager.Instance.Vip;

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _btnAddPoints?.OnClick.Listen(_disposables, UIVipBuyPopup.Open);
        Vip.OnVipPointChanged.Listen(_disposables, Refresh);
        Refresh();
    }

    private void Refresh()
    {
        _shown.Clear();
        Crest.ShowSprite(Vip.GetCurVipData()?.ImagePath, _shown);
        _levelText.SetTextSafe($"{Vip.VipLevel}");
        _gaugeText.SetTextSafe(Vip.VipProgressGauge);
        _slider?.SetQuietly(Vip.VipProgressRatio);
        // The text names the points still missing: at level 3 with 1,200 points and a RequirePoint
        // of 2,000, it gets 800 and level 4. The top level has no next one, so it gets a text
        // without numbers.
        _nextLevelText.SetTextSafe(
            Vip.IsMaxVip
                ? StringUtil.FormatUI("VipStoreMaxLevel")
                : StringUtil.FormatUI("VipStoreNextLevel", (Vip.RequirePoint - Vip.VipPoint).ToThousandSeperated(), Vip.VipLevel + 1)
        );
    }
}
