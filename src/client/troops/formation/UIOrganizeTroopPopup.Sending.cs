using DataCenter;

namespace Verdanth;

/// <summary>The last step of the formation window: it sends the troop, or puts it into an adventure's line-up.</summary>
public sealed partial class UIOrganizeTroopPopup
{
    [Required]
    private UIORVEKButton _btnMarch,
        _btnConfirm;

    // For a new rally: the kinds of soldiers that its leader asks for.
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
            Refused = () =>
            {
                TakeSoldiers();
                TakeCommanders();
            },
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
        // The tutorial sends its troop by itself.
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

    /// <summary>The tutorial points at this button.</summary>
    public UIORVEKButton MarchButton => _btnMarch;
}
