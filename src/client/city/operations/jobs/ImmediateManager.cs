using ClientNetwork;
using DataCenter;

namespace Verdanth;

/// <summary>Tells what it costs in gems to have something at once, and ends running jobs for gems.</summary>
public sealed class ImmediateManager : VanillaSingleton<ImmediateManager>
{
    /// <summary>
    /// Returns the price in gems of the time and of those goods that the player lacks; `InstantPacks.NotForSale` when gems can't buy them.
    /// </summary>
    public long GetImmediateCost(IEnumerable<IStuff> costs, long seconds)
    {
        var tables = DataContext.Tables;
        var sum = InstantPacks.PriceOfTime(tables, seconds);
        foreach (var cost in costs)
        {
            var lack = cost.StuffAmount - StuffUtil.GetAmount(cost.StuffType, cost.StuffId);
            if (lack > 0)
                sum = InstantPacks.Sum(
                    sum,
                    cost.StuffType == EStuffType.Currency
                        ? InstantPacks.PriceOfCurrency(tables, cost.StuffId, lack)
                        : InstantPacks.PriceOfItem(tables, cost.StuffId, lack)
                );
        }
        return sum;
    }

    public long GetImmediateCost(TimerJob job) => InstantPacks.PriceOfTime(DataContext.Tables, Math.Max(0, job.GetRemainSeconds()));

    /// <summary>
    /// Asks the server to end a job for gems; `action` runs when the server agrees. The message that the job has ended follows as for any
    /// other.
    /// </summary>
    public async Task RequestImmediate(ObjectIdType job, Action? action = null)
    {
        var reply = await NetworkManager.Instance.Send<SC_TIME_JOB_REDUCE>(new CS_TIME_JOB_REDUCE_INSTANT { jobObjectId = job });
        if (reply?.result == EResultCS.Success)
            action?.Invoke();
    }
}
