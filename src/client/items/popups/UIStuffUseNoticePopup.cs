using DataCenter;
using Engine;
using R3;

namespace Verdanth;

/// <summary>Asks before gems are spent. The player can have it asked no more; the settings bring it back.</summary>
public sealed class UIStuffUseNoticePopup : UINoticePopup
{
    private Toggle? _ask;

    /// <summary>Runs the action once the player agrees, or at once when nobody wants to be asked.</summary>
    public static void SpendGems(long price, Action execute)
    {
        if (Options.DoNotNoticeGemUse || price <= 0)
        {
            execute();
            return;
        }
        UIManager.Instance.OpenPopupAsync<UIStuffUseNoticePopup>(
            "UIStuffUseNoticePopup",
            popup =>
            {
                popup.OverrideDesc = StringUtil.FormatUI("SpendGemsQuestion", price.ToThousandSeperated());
                popup.SubscribeButtonEvents(_ =>
                {
                    Options.DoNotNoticeGemUse = popup._ask is { IsOn: false };
                    execute();
                });
            }
        );
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        if (_ask.IsAlive())
            _ask.IsOn = true;
    }
}
