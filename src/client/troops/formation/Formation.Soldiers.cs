using DataCenter;

namespace Verdanth;

/// <summary>
/// Chooses the soldiers of a formation. Each row is a kind of soldier. A troop is filled from the first row on; for a rally, first with the
/// kinds that its leader asks for.
/// </summary>
public sealed partial class Formation
{
    private List<UISoldierSliderItemViewData> _rows = [];

    public IReadOnlyList<UISoldierSliderItemViewData> Rows => _rows;
    public long SoldierCount => _rows.Sum(static row => row.CurrentAmount);

    /// <summary>The toast that says why the troop cannot go as it is; null when it can.</summary>
    [RowOf("UIToast")]
    public string? SoldierRefusal => SoldierCount == 0 ? "NoneOfUnit" : null;

    /// <summary>Whether the troop has room, and the city has soldiers for it.</summary>
    public bool CanFill => SoldierCount < Capacity && !_rows.TrueForAll(static row => row.IsMaxAmount);

    /// <summary>
    /// Whether the player is offered to send fewer soldiers. That is so for a full troop that is likely to beat a monster.
    /// </summary>
    public bool CanTakeEnough => !CanFill && Plan is { TargetType: ETargetType.Action, Target: FieldObjectNpcTroop } && IsVictoryLikely;

    private bool IsVictoryLikely => Outlook?.Outcome == DifficultyPowerHelper.EExpectedDifficulty.Victory;

    /// <summary>Sets how many soldiers of a row go, cut to the room that the other rows leave.</summary>
    public void SetAmount(UISoldierSliderItemViewData row, long amount)
    {
        var others = SoldierCount - row.CurrentAmount;
        row.CurrentAmount = Math.Min(amount, Capacity - others);
        RaiseChanged();
    }

    /// <summary>Adds soldiers to the rows until the troop is full.</summary>
    public void Fill()
    {
        FillToCapacity();
        RaiseChanged();
    }

    /// <summary>
    /// Whether a full troop could be stronger. The soldiers that the commander favours are taken first, and can keep out stronger ones of
    /// other kinds.
    /// </summary>
    public bool CanTakeStrongest
    {
        get
        {
            if (UnitPrioritySet == EUnitPrioritySet.Gather || Plan.RallyToJoin is not null || CanFill)
                return false;
            var (room, best) = (Capacity, 0L);
            foreach (var row in StrongestFirst)
            {
                var taken = Math.Min(row.MaxAmount, room);
                (room, best) = (room - taken, best + taken * row.Soldier.GodPower);
            }
            return best > SoldierGodPower;
        }
    }

    private IEnumerable<UISoldierSliderItemViewData> StrongestFirst => _rows.OrderByDescending(static row => row.Soldier.GodPower);

    /// <summary>Fills the troop with the strongest soldiers, whatever their kind.</summary>
    public void TakeStrongest()
    {
        EmptyRows();
        foreach (var row in StrongestFirst)
            row.CurrentAmount = Capacity - SoldierCount;
        RaiseChanged();
    }

    /// <summary>
    /// Takes only as many soldiers as make victory likely: first the kind that beats the enemies, then in the order of the rows. If weak
    /// soldiers of that kind would fill the troop without winning, only the order of the rows counts.
    /// </summary>
    public void TakeEnough()
    {
        var feared = Outlook?.Feared;
        if (!TryTakeEnough(_rows.OrderByDescending(row => row.Soldier.UnitCategory == feared)))
            TryTakeEnough(_rows);
        RaiseChanged();
    }

    // Takes soldiers in the order of `rows` until victory is likely. Returns false when not even a full troop is likely to win.
    private bool TryTakeEnough(IEnumerable<UISoldierSliderItemViewData> rows)
    {
        EmptyRows();
        foreach (var row in rows)
        {
            var (least, most) = (0L, Math.Min(row.MaxAmount, Capacity - SoldierCount));
            row.CurrentAmount = most;
            if (!IsVictoryLikely)
                continue;
            while (least < most)
            {
                row.CurrentAmount = (least + most) / 2;
                if (IsVictoryLikely)
                    most = row.CurrentAmount;
                else
                    least = row.CurrentAmount + 1;
            }
            row.CurrentAmount = most;
            return true;
        }
        return false;
    }

    public void Empty()
    {
        EmptyRows();
        RaiseChanged();
    }

    /// <summary>Returns an entry for each row, even for those with 0 soldiers.</summary>
    public List<SoldierData> GetSoldierList() => _rows.ConvertAll(static row => SoldierData.Of(row.Soldier.TemplateId, row.CurrentAmount));

    private UISoldierSliderItemViewData? RowOf(int templateId) => _rows.Find(row => row.Soldier.TemplateId == templateId);

    private bool IsWanted(UISoldierSliderItemViewData row) =>
        Plan.RallyToJoin is not { } rally
        || Enum.TryParse<ERallyUnitRecommendFlag>(row.Soldier.UnitCategory.ToString(), out var kind)
            && rally.UnitRecommendFlag.HasFlag(kind);

    private void EmptyRows() => _rows.ForEach(static row => row.CurrentAmount = 0);

    private void FillToCapacity()
    {
        foreach (var row in _rows.OrderByDescending(IsWanted))
            row.CurrentAmount += Math.Max(0, Capacity - SoldierCount);
    }

    private void TrimToCapacity()
    {
        foreach (var row in _rows.OrderByDescending(IsWanted).Reverse())
            row.CurrentAmount -= Math.Max(0, SoldierCount - Capacity);
    }

    // Fills the troop. To gather, only as many soldiers go as can carry what the gather point holds.
    private void FillAutoSoldier()
    {
        if (UnitPrioritySet != EUnitPrioritySet.Gather || GatherPoint is not { } point)
        {
            FillToCapacity();
            return;
        }
        var wanted = Math.Ceiling(EGeneralSetting.GatherSoldierMinValue.GetNodeValue() / 100.0 * point.TotalAmount) * CurrencyLoad;
        foreach (var row in _rows)
        {
            var room = Capacity - SoldierCount;
            var each = WithLoadBonus(row.Soldier.ResourceLoad);
            var needed = each > 0 ? Math.Ceiling((wanted - GetWholeLoad()) / each) : room;
            var aim = row.CurrentAmount + (long)Math.Min(room, needed);
            row.CurrentAmount = aim;
            if (aim <= row.MaxAmount)
                return;
        }
    }
}
