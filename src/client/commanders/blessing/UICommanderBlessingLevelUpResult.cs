/*
 * Fills a toast with a blessing's name, description and both levels, and tells the caller when it
 * is gone. The levels come from the caller, since the blessing's record alone doesn't give the
 * previous one. The blessing scene relies on the closing callback to free its upgrade button.
 */
using R3;

namespace Verdanth;

/// <summary>Toast that shows a blessing's new level.</summary>
public sealed class UICommanderBlessingLevelUpResult : UIWidgetToastBase
{
    private UICommanderBlessingIcon? _blessingIcon;
    private Label? _txtmName,
        _txtmPrevLevel,
        _txtmCurrenctLevel,
        _txtmDesc;

    internal override bool HasOwnPlace => true;

    /// <summary>Shows the toast. `closed` runs once the toast has closed, for whatever reason.</summary>
    public static void Show(CommanderBlessingData blessing, int prevLevel, int currLevel, Action closed) =>
        UIToastManager.Instance.ShowToast<UICommanderBlessingLevelUpResult>(
            "CommanderBlessingLevelUpResult",
            toast =>
            {
                toast.SetData(blessing, prevLevel, currLevel);
                // Take(1) ends the subscription after the first closing, so the callback can't run
                // twice for one toast.
                toast.ClosedEvent.Take(1).Subscribe(_ => closed());
            }
        );

    private void SetData(CommanderBlessingData blessing, int prevLevel, int currLevel)
    {
        _blessingIcon?.SetData(blessing, UICommanderBlessingIcon.LeftTopTooltip);
        _txtmName.SetTextSafe(blessing.BlessingName);
        _txtmDesc.SetTextSafe(blessing.Description);
        _txtmPrevLevel.SetTextSafe($"{prevLevel}");
        _txtmCurrenctLevel.SetTextSafe($"{currLevel}");
    }
}
