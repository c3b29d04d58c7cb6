using DataCenter;

namespace Verdanth;

/// <summary>Manages the four barracks. Each has one job at a time, which trains new soldiers or upgrades existing ones.</summary>
public sealed class TrainingManager : WorkManager<TrainingManager, TrainingJob>
{
    /// <summary>The toast for an upgrade of more soldiers than are in the city.</summary>
    [RowOf("UIToast")]
    public const string NotEnoughSoldiers = "ServerError_FailedSoldierUpgradeNotEnoughSoldier";

    /// <summary>How many more soldiers a barracks can train at once thanks to a buff; 0 without one.</summary>
    public static int BuffAmount =>
        BuffManager.Instance.GetBuffStackCount(TrainingOrder.AmountUpStat) > 0
            ? (int)StatManager.Instance.GetStatFloatValue(TrainingOrder.AmountUpStat)
            : 0;

    public static bool IsCityInBattle => MyCharacterContextManager.Instance.MyCityData?.BattleState == EBattleState.Battle;

    /// <summary>Whether the barracks has a job. A finished job counts until the soldiers are collected.</summary>
    public bool IsTraining(Building building) => JobAt(building) is not null;

    public bool IsDone(Building building) => JobAt(building)?.IsDone() == true;

    public TrainingJob? GetTrainingJob(Building building) => JobAt(building);

    /// <summary>Returns the first barracks whose training is not done; null for none.</summary>
    public Building? GetCurrentTraining() => Workplaces.FirstOrDefault(IsInProgressAt);

    /// <summary>Returns the most soldiers that a barracks can train at once now, including `BuffAmount`.</summary>
    public static int GetMaxTrainingCount(Building building) => TrainingOrder.LimitOf(building.LatestData.LevelData) + BuffAmount;

    public static int GetSeconds(TrainingOrder order) =>
        order.GetSeconds(StatManager.Instance.GetStatFormula("SpeedUpTraining"), StatManager.Instance.GetStatFloatValue(order.SpeedStat));

    /// <summary>
    /// Returns the toast that says why these soldiers cannot be trained or upgraded; null when they can. The price is checked elsewhere.
    /// </summary>
    public static string? RefusalOf(TrainingOrder order) =>
        order switch
        {
            { Amount: < 1 } => "ServerError_FailedSoldierTraining",
            { From: null } => null,
            _ when IsCityInBattle => "ServerError_FailedSoldierUpgradeCityUnderAttack",
            _ when TrainingBuilding.CountInCity(order.From) < order.Amount => NotEnoughSoldiers,
            _ => null,
        };

    /// <summary>
    /// Raised when new soldiers are trained, not for an upgrade or for soldiers that gems buy at once. The tutorial reacts to it.
    /// </summary>
    public Signal<(Building Barracks, TrainingOrder Order)> OnTrainingStarted { get; } = new();

    /// <summary>Begins to train or upgrade soldiers, or completes that at once for gems. True when the server has agreed.</summary>
    public async Task<bool> Training(Building barracks, TrainingOrder order, bool instant)
    {
        if (await Send(barracks.ObjectId, order, instant) != EResultCS.Success)
            return false;
        if (instant)
        {
            GovernorManager.Instance.UpdateGodPower();
            FinishTrainingToast(order.Soldier.Id, order.Amount);
            Changed();
        }
        else if (order.From is null)
            OnTrainingStarted.Raise((barracks, order));
        return true;
    }

    public static void FinishTrainingToast(string soldierId, long count) =>
        UIToastManager.Instance.ShowToastFormat("Training_Received", StringTable.GetUnitNameString(soldierId), count.ToThousandSeperated());

    protected override void OnCreated()
    {
        base.OnCreated();
        // A new research can make a higher tier available.
        ResearchManager.Instance.OnUpdatedObservable.Listen(Life, Changed);
    }

    protected override bool IsWorkplace(EBuildingType type) => type.IsTrainingBuilding();

    protected override void ShowWork(Building building)
    {
        base.ShowWork(building);
        building.ShowUnitTier(JobAt(building)?.SoldierTier ?? new TrainingBuilding(building).BestSoldier?.UnitTier ?? 1);
    }

    protected override void TellDone(TrainingJob job)
    {
        if (job.Soldier is { } soldier)
            UIToastManager.Instance.ShowToastFormat("Training_Finished", StringTable.GetUnitNameString(soldier.Id));
    }

    protected override void TellReceived(TrainingJob job)
    {
        if (job.Soldier is { } soldier)
            FinishTrainingToast(soldier.Id, job.TrainingCount);
    }

    private static async Task<EResultCS?> Send(ObjectIdType barracks, TrainingOrder order, bool instant)
    {
        if (order.From is null)
        {
            var training = new CS_SOLDIER_TRANINING
            {
                objectId = barracks,
                templateId = order.Soldier.TemplateId,
                amount = order.Amount,
                byInstant = instant,
            };
            return (await NetworkManager.Instance.Send<SC_SOLDIER_TRAINING>(training))?.result;
        }
        var upgrade = new CS_SOLDIER_UPGRADING
        {
            objectId = barracks,
            beforeTemplateId = order.From.TemplateId,
            afterTemplateId = order.Soldier.TemplateId,
            amount = order.Amount,
            byInstant = instant,
        };
        return (await NetworkManager.Instance.Send<SC_SOLDIER_UPGRADING>(upgrade))?.result;
    }
}
