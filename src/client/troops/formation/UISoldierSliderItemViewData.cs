namespace Verdanth;

/// <summary>A kind of soldier in a `Formation`: how many are available, and how many of them go. Only the formation changes it.</summary>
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

    /// <summary>Takes the present number of available soldiers. The chosen amount stays, unless fewer are available.</summary>
    internal void Take(LatestSoldierInfo latest)
    {
        Soldier = latest;
        CurrentAmount = CurrentAmount;
    }
}
