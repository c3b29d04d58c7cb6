using DataCenter;

namespace Verdanth;

/// <summary>Manages the hospitals. They share their beds, and all of them work on one healing job at a time.</summary>
public sealed class SoldierCureManager : WorkManager<SoldierCureManager, CureJob>
{
    /// <summary>The healing job; null for none. A finished job stays until the player collects the soldiers.</summary>
    public CureJob? RunningTimeJob => TimeJobManager.Instance.FindFirstJob<CureJob>();

    public bool IsRunning => RunningTimeJob is not null;
    public bool IsDone => RunningTimeJob?.IsDone() == true;

    /// <summary>Whether there are wounded soldiers and no healing job runs.</summary>
    public bool IsCureRunnable => !IsRunning && Soldiers.GetCitySoldierAmountByState(ESoldierState.HeavyDamaged) > 0;

    [Listed]
    public Building? HospitalBuilding => Workplaces.FirstOrDefault();

    public static long TakenBeds => Soldiers.GetCitySoldierAmountByState(ESoldierState.HeavyDamaged) + GetCurrentRecovers();

    public static long Capacity => (long)(StatManager.Instance.GetStatFormula("TotalHospitalCapacity")?.GetResult() ?? 0);

    private static MySoldierContextManager Soldiers => MySoldierContextManager.Instance;

    public static long GetCurrentRecovers() => Soldiers.GetCitySoldierAmountByState(ESoldierState.Recover);

    /// <summary>Returns the city's soldiers in this state: the highest tier first, then by category.</summary>
    public static CureOrder InState(ESoldierState state) =>
        new([
            .. Soldiers
                .GetCitySoldierDataContainState(state)
                .Where(static kind => kind.DataNode is not null)
                .Select(kind => (kind.DataNode!, kind.GetTargetStateAmount(state))),
        ]);

    /// <summary>
    /// Returns as many of the wounded as the player can pay for. The kinds of soldiers are paid for one after another, each with the goods
    /// that are left.
    /// </summary>
    public static CureOrder Affordable(CureOrder wounded)
    {
        Dictionary<(EStuffType, string), long> spent = [];
        List<(DataCenter.Soldier.DataNode, long)> kinds = [];
        foreach (var (soldier, waiting) in wounded.Kinds)
        {
            var price = Cost.Sum((soldier.HospitalCostList, 1));
            var amount = price.Select(cost => Left(cost) / cost.StuffAmount).Append(waiting).Min();
            foreach (var cost in price)
                spent[(cost.StuffType, cost.StuffId)] = spent.GetValueOrDefault((cost.StuffType, cost.StuffId)) + amount * cost.StuffAmount;
            kinds.Add((soldier, amount));
        }
        return new CureOrder(kinds);

        long Left(Cost cost) => StuffUtil.GetAmount(cost.StuffType, cost.StuffId) - spent.GetValueOrDefault((cost.StuffType, cost.StuffId));
    }

    public static int GetSeconds(CureOrder order) =>
        order.GetSeconds(StatManager.Instance.GetStatFormula("SoldierCureTimeFormula"), DataContext.Tables);

    /// <summary>Begins to heal the soldiers, or heals them at once for gems. True when the server has agreed.</summary>
    public async Task<bool> StartCure(CureOrder order, bool instant)
    {
        var request = new CS_SOLDIER_CURE { byInstant = instant };
        foreach (var (soldier, amount) in order.Kinds)
            request.soldierData.Add(SoldierData.Of(soldier.TemplateId, amount, ESoldierState.HeavyDamaged));
        var reply = await NetworkManager.Instance.Send<SC_SOLDIER_CURE>(request);
        if (reply?.result != EResultCS.Success)
            return false;
        if (instant)
        {
            GovernorManager.Instance.UpdateGodPower();
            FinishCureToast(order.Amount);
        }
        return true;
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        Soldiers.OnSoldiersChanged.Listen(Life, _ => OnChangedSoldierData());
    }

    private void OnChangedSoldierData()
    {
        if (RunningTimeJob is { } job && GetCurrentRecovers() > 0)
            job.Patients = InState(ESoldierState.Recover);
        Changed();
    }

    public static void FinishCureToast(long count) =>
        UIToastManager.Instance.ShowToastFormat("Hospital_Received", count.ToThousandSeperated());

    protected override bool IsWorkplace(EBuildingType type) => type == EBuildingType.Hospital;

    protected override void TellDone(CureJob job) =>
        UIToastManager.Instance.ShowToastFormat("Hospital_Finished", job.Patients.Amount.ToThousandSeperated());

    protected override void TellReceived(CureJob job) => FinishCureToast(job.Patients.Amount);
}
