using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>How the soldiers of a formation are chosen. Every fill walks the rows from the top, for a rally first those that its leader asks for.</summary>
public sealed partial class Formation
{
    private List<UISoldierSliderItemViewData> _rows = [];

    public IReadOnlyList<UISoldierSliderItemViewData> Rows => _rows;
    public long SoldierCount => _rows.Sum(static row => row.CurrentAmount);

    /// <summary>The toast that says why the troop cannot go as it is; null when it can.</summary>
    [RowOf("UIToast")]
    public string? SoldierRefusal => SoldierCount == 0 ? "NoneOfUnit" : null;

    /// <summary>There is room, and there are soldiers for it.</summary>
    public bool CanFill => SoldierCount < Capacity && !_rows.TrueForAll(static row => row.IsMaxAmount);

    /// <summary>Fewer would beat the monsters just as surely. Only for a full troop, and where their strength is known.</summary>
    public bool CanTakeEnough => !CanFill && Plan is { TargetType: ETargetType.Action, Target: FieldObjectNpcTroop } && IsVictoryLikely;

    private bool IsVictoryLikely => Outlook?.Outcome == DifficultyPowerHelper.EExpectedDifficulty.Victory;

    /// <summary>The row gets as much of it as there is room for beside the others.</summary>
    public void SetAmount(UISoldierSliderItemViewData row, long amount)
    {
        var others = SoldierCount - row.CurrentAmount;
        row.CurrentAmount = Math.Min(amount, Capacity - others);
        Tell();
    }

    /// <summary>Tops the rows up to the capacity.</summary>
    public void Fill()
    {
        FillToCapacity();
        Tell();
    }

    /// <summary>The kind that the leader favours goes first, and has kept stronger soldiers of other kinds at home.</summary>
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

    /// <summary>Fills the troop with the strongest soldiers of all kinds.</summary>
    public void TakeStrongest()
    {
        EmptyRows();
        foreach (var row in StrongestFirst)
            row.CurrentAmount = Capacity - SoldierCount;
        Tell();
    }

    /// <summary>
    /// As few as still make victory likely: first of the kind that the enemies fear, then in the order of the rows. Where too many weak ones of
    /// that kind would fill the troop, the rows alone decide.
    /// </summary>
    public void TakeEnough()
    {
        var feared = Outlook?.Feared;
        if (!TryTakeEnough(_rows.OrderByDescending(row => row.Soldier.UnitCategory == feared)))
            TryTakeEnough(_rows);
        Tell();
    }

    // False when not even a full troop of them is likely to win.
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
        Tell();
    }

    /// <summary>One entry for each row, also for those at 0.</summary>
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

    // For gathering only as many go as carry what lies there.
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
