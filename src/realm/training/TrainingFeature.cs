/*
 * Checks training and upgrade requests and runs them as timed jobs. `Train` and `Upgrade` each
 * build a `TrainingOrder` and pass it to `Start`, which checks it with `Refusal` and buys the job.
 * The job feature later calls `Finish`, `GiveUp` or `Count`. A job holds only row ids and an
 * amount, so `OrderOf` rebuilds the order from it. Soldiers being upgraded are kept in the
 * `Upgrading` state from payment until the job is finished or given up.
 */
using DataCenter;

namespace Realm;

/// <summary>The barracks. Each trains one order at a time: new soldiers of its kind, or existing ones to a higher tier.</summary>
internal sealed class TrainingFeature : Feature
{
    private TimeJobFeature Jobs => Realm.Feature<TimeJobFeature>();
    private BuildingFeature Buildings => Realm.Feature<BuildingFeature>();

    /// <summary>
    /// Both job types share the same handlers, which tell an upgrade from new training by the
    /// order's `From`.
    /// </summary>
    protected override void Begin()
    {
        On<CS_SOLDIER_TRANINING>((player, message) => player.Send(new SC_SOLDIER_TRAINING { result = Train(player, message) }));
        On<CS_SOLDIER_UPGRADING>((player, message) => player.Send(new SC_SOLDIER_UPGRADING { result = Upgrade(player, message) }));
        Jobs.Handle(ETimeJobType.SoldierTraining, Finish, GiveUp, Count);
        Jobs.Handle(ETimeJobType.SoldierUpgrade, Finish, GiveUp, Count);
    }

    private EResultCS Train(Player player, CS_SOLDIER_TRANINING message) =>
        RowOf(message.templateId) is { } soldier
            ? Start(player, message.objectId, new TrainingOrder(soldier, message.amount), message.byInstant)
            : EResultCS.FailedSoldierTraining;

    /// <summary>
    /// Both rows must be trainable and of the same unit category, and the tier must rise. Tiers may
    /// be skipped: 1 to 4 is accepted, 3 to 3 is not.
    /// </summary>
    private EResultCS Upgrade(Player player, CS_SOLDIER_UPGRADING message)
    {
        if (RowOf(message.beforeTemplateId) is not { } from || RowOf(message.afterTemplateId) is not { } to)
            return EResultCS.FailedSoldierUpgrading;
        if (from.UnitCategory != to.UnitCategory || from.UnitTier >= to.UnitTier)
            return EResultCS.FailedSoldierUpgrading;
        // Only `Alive` soldiers count, so those already in an upgrade cannot be used twice. A
        // missing entry counts as 0.
        if (player.Part<Army>().Soldiers.GetValueOrDefault((from.TemplateId, ESoldierState.Alive)) < message.amount)
            return EResultCS.FailedSoldierUpgradeNotEnoughSoldier;
        return Start(player, message.objectId, new TrainingOrder(to, message.amount, from), message.byInstant);
    }

    private EResultCS Start(Player player, ObjectIdType barracks, TrainingOrder order, bool instant)
    {
        if (Refusal(player, barracks, order) is { } refusal)
            return refusal;
        var speed = Realm.Stats.Of(player).GetTotal(order.SpeedStat);
        // `param1` keeps the former row's id for `OrderOf`; it is 0 for new soldiers.
        var job = new TimeJobData
        {
            jobType = order.From is null ? ETimeJobType.SoldierTraining : ETimeJobType.SoldierUpgrade,
            buildingObjectId = barracks,
            templateId = order.Soldier.TemplateId,
            amount = order.Amount,
            param1 = order.From?.TemplateId ?? 0,
            needTime = order.GetSeconds(Realm.Stats.Formula(player, "SpeedUpTraining"), speed),
        };
        return Jobs.Buy(
            player,
            job,
            Realm.Wallet.Price(order.Costs),
            instant,
            paid: () =>
            {
                // Done in the payment callback, so that a purchase that fails moves no soldiers.
                // Upgrading 100 takes 100 from `Alive` and adds 100 to `Upgrading` under the same
                // former row.
                if (order.From is { } from)
                    Change(
                        player,
                        (from.TemplateId, ESoldierState.Alive, -job.amount),
                        (from.TemplateId, ESoldierState.Upgrading, job.amount)
                    );
                // The buff is spent only by an order that needs it. With a plain limit of 500 and
                // a bonus of 200, an order of 600 uses it up and one of 500 does not.
                if (order.Amount > LimitOf(player.Part<City>().Buildings[barracks]))
                    Realm.Feature<BuffFeature>().UseUp(player, EBuffType.TrainingUp);
            }
        );
    }

    /// <summary>
    /// Returns the first reason against the order, or null when there is none. `Start` relies on it
    /// to prove that the barracks exists.
    /// </summary>
    private EResultCS? Refusal(Player player, ObjectIdType barracks, TrainingOrder order)
    {
        // Relies on both enums listing the kinds in the same order: a category two places after
        // `Infantry` needs the building type two places after `InfantryTraining`.
        var type = EBuildingType.InfantryTraining + (order.Soldier.UnitCategory - EUnitCategory.Infantry);
        if (!player.Part<City>().Buildings.TryGetValue(barracks, out var building) || Buildings.TypeOf(building) != type)
            return EResultCS.FailedSoldierTraining;
        // A barracks holds one job of whatever type. The comparison relies on the enum's order to
        // pick the message: types after `UpgradeBuilding` are reported as training, the others as
        // a building upgrade.
        if (Jobs.Of(player).FirstOrDefault(job => job.buildingObjectId == barracks) is { } busy)
            return busy.jobType > ETimeJobType.UpgradeBuilding
                ? EResultCS.FailedSoldierTrainingAlreadyTraining
                : EResultCS.FailedBuildingUpgradeBeInProgress;
        if (order.Amount < 1 || order.Amount > LimitOf(building) + Realm.Stats.Of(player).GetTotal(TrainingOrder.AmountUpStat))
            return EResultCS.FailedSoldierTraining;
        foreach (var condition in TrainingOrder.NeedsOf(order.Soldier))
        {
            // Every condition that is not research is read as a building level.
            var isResearch = condition.ConditionType == ETrainingConditionType.Research;
            if (isResearch && !Realm.Feature<ResearchFeature>().HasLevel(player, condition.ConditionLevelId))
                return EResultCS.FailedPreConditionResearch;
            if (!isResearch && !Buildings.HasLevel(player, condition.ConditionLevelId))
                return EResultCS.FailedPreConditionBuilding;
        }
        return null;
    }

    // Returns the largest order that the barracks takes without a buff.
    private int LimitOf(BuildingData barracks) =>
        TrainingOrder.LimitOf(Realm.Tables.BuildingLevel.GetDataNode(Buildings.TypeOf(barracks), barracks.level));

    /// <summary>
    /// Adds the trained soldiers. For an upgrade, the same call takes as many out of `Upgrading`,
    /// so 100 leave the old row as 100 join the new.
    /// </summary>
    private void Finish(Player player, TimeJobData job)
    {
        if (OrderOf(job) is not { } order)
            return;
        var trained = (job.templateId, ESoldierState.Alive, (long)job.amount);
        if (order.From is { } from)
            Change(player, trained, (from.TemplateId, ESoldierState.Upgrading, -job.amount));
        else
            Change(player, trained);
    }

    private void Count(Player player, TimeJobData job)
    {
        if (RowOf(job.templateId) is { } soldier)
            Realm.Raise(player, DeedKind.Trained, job.amount, soldier.UnitCategory.ToString(), soldier.UnitTier);
    }

    /// <summary>
    /// Undoes the move made at payment, then refunds part of the price, which is worked out anew
    /// from the rebuilt order.
    /// </summary>
    private void GiveUp(Player player, TimeJobData job)
    {
        if (OrderOf(job) is not { } order)
            return;
        if (order.From is { } from)
            Change(player, (from.TemplateId, ESoldierState.Upgrading, -job.amount), (from.TemplateId, ESoldierState.Alive, job.amount));
        Jobs.RefundPart(player, Realm.Wallet.Price(order.Costs));
    }

    // For an upgrade, the job's first parameter is the soldiers' former row.
    private TrainingOrder? OrderOf(TimeJobData job) =>
        RowOf(job.templateId) is { } soldier ? new TrainingOrder(soldier, job.amount, RowOf((int)job.param1)) : null;

    /// <summary>
    /// Treats an untrainable row like an unknown id, so callers need only one null check.
    /// </summary>
    private DataCenter.Soldier.DataNode? RowOf(int templateId) =>
        Realm.Tables.Soldier.GetDataNodeByIndex(templateId) is { IsTrainable: true } row ? row : null;

    private void Change(Player player, params (int TemplateId, ESoldierState State, long Amount)[] changes) =>
        Realm.Feature<ArmyFeature>().Change(player, EUpdateReasonType.SoldierTraining, changes);
}
