using Engine;
using R3;

namespace Verdanth;

/// <summary>Tells that a blessing has risen by a level.</summary>
public sealed class UICommanderBlessingLevelUpResult : UIWidgetToastBase
{
    private UICommanderBlessingIcon? _blessingIcon;
    private Label? _txtmName,
        _txtmPrevLevel,
        _txtmCurrenctLevel,
        _txtmDesc;

    internal override bool HasOwnPlace => true;

    /// <summary>`closed` runs when the toast has gone, however it went.</summary>
    public static void Show(CommanderBlessingData blessing, int prevLevel, int currLevel, Action closed) =>
        UIToastManager.Instance.ShowToast<UICommanderBlessingLevelUpResult>(
            "CommanderBlessingLevelUpResult",
            toast =>
            {
                toast.SetData(blessing, prevLevel, currLevel);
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
