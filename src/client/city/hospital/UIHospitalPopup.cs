using DataCenter;

namespace Verdanth;

/// <summary>The hospitals' window: the wounded and how many of each kind are to be healed, or the healing that runs.</summary>
public sealed class UIHospitalPopup : UIPopupBase
{
    private readonly AssetSlot<Sprite> _sprite = new();

    [Required]
    private Picture _illustration;

    [Required]
    private AssetRef<Sprite> _notEmptySpritePath,
        _emptySpritePath;

    [Required]
    private Label _capacityText;

    [Required]
    private UIBaseItemList _soldierCureSliderList;

    [Required]
    private UIBaseItemList _soldierRecoverSliderList;

    // Switches the window between "Empty", "Choosing" and "Healing".
    [Required]
    private UIWidgetSwitcherList _looks;

    [Required]
    private UIWorkStartPanel _start;

    // Chooses all wounded. It is shown instead of the costs while no soldier is chosen.
    [Required]
    private UIORVEKButton _btnMax;

    // Whether the player has changed an amount. Until then the window proposes as many soldiers as the player can pay for.
    private bool _hasChosen;

    private static SoldierCureManager Cures => SoldierCureManager.Instance;

    private CureOrder Selection =>
        new([
            .. _soldierCureSliderList
                .GetItems<UISoldierCureSlider>()
                .Where(static row => row.SelectCount > 0)
                .Select(static row => (row.Soldier, row.SelectCount)),
        ]);

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _hasChosen = false;
        Cures.OnUpdatedObservable.Listen(_disposables, RefreshData);
        Cures.OnTimeJobDoneObservable.Listen(_disposables, _ => Close());
        _btnMax.OnClick.Listen(_disposables, () => _soldierCureSliderList.ForEach<UISoldierCureSlider>(static row => row.SetMaxValue()));
        RefreshData();
    }

    private void RefreshData()
    {
        var wounded = SoldierCureManager.InState(ESoldierState.HeavyDamaged);
        var job = Cures.RunningTimeJob;
        var isOccupied = job is not null || wounded.Kinds.Count > 0;
        _capacityText.Text = $"{SoldierCureManager.TakenBeds.ToThousandSeperated()} / {SoldierCureManager.Capacity.ToThousandSeperated()}";
        _illustration.Sprite = _sprite.Get((isOccupied ? _notEmptySpritePath : _emptySpritePath).Address, Use);
        _btnMax.Owner.Active = false;
        _start.Owner.Active = job is not null;
        if (job is not null)
            ShowHealing(job);
        else if (isOccupied)
            ShowWounded(wounded, _hasChosen ? Selection : SoldierCureManager.Affordable(wounded));
        else
            _looks.SetActiveSwitch("Empty");
    }

    // Keeps the amounts that were chosen, but no more than are still wounded.
    private void ShowWounded(CureOrder wounded, CureOrder chosen)
    {
        _looks.SetActiveSwitch("Choosing");
        _soldierCureSliderList.AddOrUpdateItems<UISoldierCureSlider>(
            wounded.Kinds.Count,
            (i, row) =>
            {
                var (soldier, waiting) = wounded.Kinds[i];
                var amount = chosen.Kinds.FirstOrDefault(kind => kind.Soldier == soldier).Amount;
                row.SetData(soldier, Math.Min(amount, waiting), waiting, OnChosen);
            }
        );
        UpdateSoldier();
    }

    private void OnChosen()
    {
        _hasChosen = true;
        UpdateSoldier();
    }

    private void UpdateSoldier()
    {
        var order = Selection;
        _btnMax.Owner.Active = order.Amount == 0;
        _start.Owner.Active = order.Amount > 0;
        _start.Offer(
            new WorkOffer("Heal", order.Costs, SoldierCureManager.GetSeconds(order), Start)
            {
                Refusal = static () => Cures.IsRunning ? "Hospital_StartFailed" : null,
            }
        );

        Task Start(bool instant)
        {
            var start = Cures.StartCure(order, instant);
            // Closes the window before the news of the job can redraw it.
            if (!instant)
                Close();
            return start;
        }
    }

    // Shows the kinds of soldiers as if they were healed one after the other: the server only gives a time for the whole job. The last kind
    // takes the rest of that time.
    private void ShowHealing(CureJob job)
    {
        _looks.SetActiveSwitch("Healing");
        _start.Follow(job, canceled: null);
        var kinds = job.Patients.Kinds;
        var formula = StatManager.Instance.GetStatFormula("SoldierCureTimeFormula");
        List<DateTime> times = [job.GetReduceStartTime()];
        foreach (var (soldier, amount) in kinds.SkipLast(1))
            times.Add(times[^1].AddSeconds(formula?.GetResult((EStatCalcArg.Arg0, soldier.HospitalTime * amount)) ?? 0));
        times.Add(job.GetReduceEndTime());
        _soldierRecoverSliderList.AddOrUpdateItems<UISoldierRecoverSlider>(
            kinds.Count,
            (i, row) => row.SetData(kinds[i].Soldier, times[i], times[i + 1], kinds[i].Amount)
        );
    }
}
