using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>The formation window's last step: the troop is sent, or stored for an adventure.</summary>
public sealed partial class UIOrganizeTroopPopup
{
    [Required]
    private UIORVEKButton _btnMarch = null!,
        _btnConfirm = null!;

    /// <summary>The kinds of soldiers that the leader of a rally asks for.</summary>
    private Map<ERallyUnitRecommendFlag, Toggle> _unitCategoryToggles = [];

    private TroopDeparture _departure = null!;

    private void BindSending()
    {
        var formation = Formation;
        _departure = new TroopDeparture(formation, () => !IsClosingOrClosed && formation == Formation, () => Close())
        {
            Wanted = () =>
                _unitCategoryToggles
                    .Where(static one => one.Value.IsOn)
                    .Aggregate(default(ERallyUnitRecommendFlag), static (all, one) => all | one.Key),
        };
        _btnMarch.Owner.Active = Formation.Slot is null;
        _btnConfirm.Owner.Active = Formation.Slot is not null;
        _btnMarch.OnClick.Listen(_disposables, OnMarchTroopClicked);
        _btnConfirm.OnClick.Listen(_disposables, OnConfirmClicked);
        foreach (var toggle in _unitCategoryToggles.Values)
            toggle.SetQuietly(true);
    }

    public void OnMarchTroopClicked()
    {
        // The tutorial makes its troop by itself.
        if (ForcedTutorialManager.IsLeading)
        {
            Close();
            return;
        }
        _departure.Send().Forget();
    }

    private void OnConfirmClicked()
    {
        if (IsClosingOrClosed)
            return;
        if (Formation.SoldierRefusal is { } refusal)
        {
            UIToastManager.Instance.ShowToast(refusal);
            return;
        }
        Formation.Place();
        Close();
    }

    /// <summary>For the tutorial to point at.</summary>
    public UIORVEKButton MarchButton => _btnMarch;
}
