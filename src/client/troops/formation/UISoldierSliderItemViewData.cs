using NetworkMessage;

namespace Verdanth;

/// <summary>One kind of soldier in a troop that is being formed: how many there are, and how many go. Only its `Formation` changes it.</summary>
public sealed class UISoldierSliderItemViewData(LatestSoldierInfo soldier)
{
    public LatestSoldierInfo Soldier => soldier;
    public long MaxAmount { get; } = soldier.GetTargetStateAmount(ESoldierState.Alive);

    public long CurrentAmount
    {
        get;
        internal set => field = Math.Clamp(value, 0, MaxAmount);
    }

    public bool IsMaxAmount => CurrentAmount >= MaxAmount;
}
