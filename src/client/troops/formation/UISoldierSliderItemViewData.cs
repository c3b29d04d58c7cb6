using NetworkMessage;

namespace Verdanth;

/// <summary>One kind of soldier in a troop that is being formed: how many there are, and how many go. Only its `Formation` changes it.</summary>
public sealed class UISoldierSliderItemViewData(LatestSoldierInfo soldier)
{
    public LatestSoldierInfo Soldier { get; private set; } = soldier;
    public long MaxAmount => Soldier.GetTargetStateAmount(ESoldierState.Alive);

    public long CurrentAmount
    {
        get;
        internal set => field = Math.Clamp(value, 0, MaxAmount);
    }

    public bool IsMaxAmount => CurrentAmount >= MaxAmount;

    /// <summary>There are more of them by now, or fewer: as many go as before, if there are.</summary>
    internal void Take(LatestSoldierInfo latest)
    {
        Soldier = latest;
        CurrentAmount = CurrentAmount;
    }
}
