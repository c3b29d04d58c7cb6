/*
 * Moves soldiers between three states: Alive at home, HeavyDamaged while waiting in a bed, and
 * Recover while the healing job runs. The counts live in the player's Army, and changes to them go
 * through ArmyFeature, so this class holds no state of its own. Wound takes soldiers from home and
 * passes them to Admit, which hands out beds. Start then begins a cure, and the job ends in
 * Finish, which sends the healed home, or in GiveUp, which puts them back among the waiting. Both
 * HeavyDamaged and Recover occupy beds.
 */
using DataCenter;

namespace Realm;

/// <summary>Keeps a player's badly wounded soldiers until they are healed. All hospitals share a single healing job.</summary>
internal sealed class HospitalFeature : Feature
{
    private const int GrownWounded = 240;
    private const int CrowdedPercent = 80;

    private TimeJobFeature Jobs => Realm.Feature<TimeJobFeature>();

    protected override void Begin()
    {
        On<CS_SOLDIER_CURE>((player, message) => player.Send(new SC_SOLDIER_CURE { result = Start(player, message) }));
        Jobs.Handle(ETimeJobType.Cure, Finish, GiveUp, (player, job) => Realm.Raise(player, DeedKind.Healed, job.amount));
        Command("SoldierWound", (Player player, long amount) => Wound(player, amount));
    }

    public override void Grow(Player player) => Wound(player, GrownWounded);

    /// <summary>
    /// Gives the free beds to badly wounded soldiers, in the order of the list. Soldiers without a bed are lost, but as long as the player
    /// has no hospital, all wait for one.
    /// </summary>
    public void Admit(Player player, IEnumerable<(int TemplateId, long Amount)> wounded)
    {
        // Without a hospital the limit is practically endless, so nobody is lost. FreeBeds alone
        // would return 0 here and lose them all.
        var free = Beds(player) == 0 ? long.MaxValue : FreeBeds(player);
        // Must be read before the soldiers are added, because Warn compares it with the share
        // taken afterwards.
        var percentBefore = PercentTaken(player);
        List<(int, ESoldierState, long)> admitted = [];
        var lost = 0L;
        foreach (var (templateId, amount) in wounded)
        {
            // With 100 free beds, wounded of 70 and 50 get 70 and 30 beds, and 20 are lost. The
            // lost are only counted here: Admit adds to HeavyDamaged and subtracts nothing, so the
            // caller must already have taken the wounded from where they were.
            var beds = Math.Min(free, amount);
            free -= beds;
            if (beds > 0)
                admitted.Add((templateId, ESoldierState.HeavyDamaged, beds));
            lost += amount - beds;
        }
        if (admitted.Count > 0)
            Realm.Feature<ArmyFeature>().Change(player, EUpdateReasonType.Battle, admitted);
        Warn(player, percentBefore, admitted.Sum(static one => one.Item3), lost);
    }

    // Sends a mail about soldiers who found no bed, or else about a hospital that has just become crowded. Players without a hospital get
    // none.
    private void Warn(Player player, int percentBefore, long admitted, long lost)
    {
        if (Beds(player) == 0)
            return;
        var percent = PercentTaken(player);
        // The loss mail reports everyone who came in, with or without a bed. The crowding mail
        // goes out only when this admission crosses the limit: from 75 to 85 percent sends it,
        // from 85 to 90 doesn't.
        if (lost > 0)
            Realm.Mail.Send(
                player,
                EMailCategory.System,
                EMailContentsType.HospitalCapacityExcess,
                new HospitalCapacityExcessMailSchema { heavyDamagedAmount = admitted + lost, deadAmount = lost }
            );
        else if (percent >= CrowdedPercent && percentBefore < CrowdedPercent)
            Realm.Mail.Send(
                player,
                EMailCategory.System,
                EMailContentsType.HospitalCapacityCaution,
                new HospitalCapacityCautionMailSchema { capacityPercent = percent }
            );
    }

    private int PercentTaken(Player player)
    {
        // The minimum of 1 prevents a division by zero. Without a hospital the result is therefore
        // 100, which is why Warn checks for beds first. The division rounds down: 159 of 200 beds
        // count as 79 percent.
        var beds = Math.Max(1, Beds(player));
        return (int)(100 * (beds - FreeBeds(player)) / beds);
    }

    /// <summary>
    /// Sends about this many of the soldiers at home to the hospital, the same part of each kind, as far as there are beds. Returns how
    /// many.
    /// </summary>
    public long Wound(Player player, long amount)
    {
        var home = InState(player, ESoldierState.Alive);
        // Limiting the amount to the free beds keeps Admit from losing anyone, and also means that
        // nobody is wounded without a hospital. With 300 and 100 soldiers at home and an amount of
        // 100, the share is 0.25, so 75 and 25 go. Fractions are cut off for each kind, so the
        // total can fall short of the amount.
        var share = Math.Min(1, (double)Math.Min(amount, FreeBeds(player)) / Math.Max(1, home.Amount));
        return Wound(player, home.Kinds.Select(kind => (kind.Soldier.TemplateId, (long)(kind.Amount * share))));
    }

    /// <summary>
    /// Sends soldiers at home to the hospital, and returns how many. Soldiers who have left the city meanwhile stay well.
    /// </summary>
    public long Wound(Player player, IEnumerable<(int TemplateId, long Amount)> hurt)
    {
        var home = player.Part<Army>().Soldiers;
        List<(int TemplateId, long Amount)> found = [];
        foreach (var (templateId, amount) in hurt)
        {
            var here = Math.Min(amount, home.GetValueOrDefault((templateId, ESoldierState.Alive)));
            if (here > 0)
                found.Add((templateId, here));
        }
        if (found.Count == 0)
            return 0;
        // Takes all of them from home before Admit gives out beds. Those who find no bed are thus
        // gone from the army, yet they still count in the returned number.
        var leaving = found.Select(static one => (one.TemplateId, ESoldierState.Alive, -one.Amount));
        Realm.Feature<ArmyFeature>().Change(player, EUpdateReasonType.Battle, leaving);
        Admit(player, found);
        return found.Sum(static one => one.Amount);
    }

    private EResultCS Start(Player player, CS_SOLDIER_CURE message)
    {
        // Finish and GiveUp move everyone in Recover without looking at the job's amount, so a
        // second cure at the same time would be mixed up with the first.
        if (Jobs.Of(player).Any(static job => job.jobType == ETimeJobType.Cure))
            return EResultCS.FailedSoldierCureAlreadyProceed;
        // Each entry is compared with the wounded on its own. If a kind could appear twice, two
        // entries of 60 would both pass with only 100 wounded.
        if (
            message.soldierData.Count == 0
            || message.soldierData.DistinctBy(static one => one.templateId).Count() < message.soldierData.Count
        )
            return EResultCS.FailedSoldierCureInvalidSoldier;
        List<(DataCenter.Soldier.DataNode, long)> kinds = [];
        foreach (var one in message.soldierData)
        {
            if (Realm.Tables.Soldier.GetDataNodeByIndex(one.templateId) is not { } row || one.amount < 1)
                return EResultCS.FailedSoldierCureInvalidSoldier;
            if (one.amount > player.Part<Army>().Soldiers.GetValueOrDefault((one.templateId, ESoldierState.HeavyDamaged)))
                return EResultCS.FailedSoldierCureInsufficientSoldier;
            kinds.Add((row, one.amount));
        }
        var order = new CureOrder(kinds);
        var job = new TimeJobData
        {
            jobType = ETimeJobType.Cure,
            amount = (int)order.Amount,
            needTime = order.GetSeconds(Realm.Stats.Formula(player, "SoldierCureTimeFormula"), Realm.Tables),
        };
        var price = Realm.Wallet.Price(order.Costs);
        // The move into Recover is handed to Buy as a callback, so this method changes no soldiers
        // itself.
        return Jobs.Buy(
            player,
            job,
            price,
            message.byInstant,
            () => Move(player, order, ESoldierState.HeavyDamaged, ESoldierState.Recover)
        );
    }

    private void Finish(Player player, TimeJobData job) =>
        Move(player, InState(player, ESoldierState.Recover), ESoldierState.Recover, ESoldierState.Alive);

    private void GiveUp(Player player, TimeJobData job)
    {
        // Read before the move, since the refund is priced from these soldiers and afterwards none
        // are left in Recover.
        var waiting = InState(player, ESoldierState.Recover);
        Move(player, waiting, ESoldierState.Recover, ESoldierState.HeavyDamaged);
        Jobs.RefundPart(player, Realm.Wallet.Price(waiting.Costs));
    }

    private long Beds(Player player) => (long)Realm.Stats.Formula(player, "TotalHospitalCapacity").GetResult();

    private long FreeBeds(Player player)
    {
        var taken = InState(player, ESoldierState.HeavyDamaged).Amount + InState(player, ESoldierState.Recover).Amount;
        // More soldiers can be waiting than there are beds, as Admit takes everyone while there is
        // no hospital. 620 taken of 500 beds gives 0, not -120.
        return Math.Max(0, Beds(player) - taken);
    }

    /// <summary>
    /// Leaves out empty counts and soldiers without a row in the tables, as a cure order needs the
    /// row.
    /// </summary>
    private CureOrder InState(Player player, ESoldierState state) =>
        new([
            .. from one in player.Part<Army>().Soldiers
            let row = Realm.Tables.Soldier.GetDataNodeByIndex(one.Key.TemplateId)
            where one.Key.State == state && one.Value > 0 && row is not null
            select (row, one.Value),
        ]);

    private void Move(Player player, CureOrder who, ESoldierState from, ESoldierState to)
    {
        // Both halves go into one change with equal amounts, so the size of the army stays the
        // same.
        var leaving = who.Kinds.Select(kind => (kind.Soldier.TemplateId, from, -kind.Amount));
        var arriving = who.Kinds.Select(kind => (kind.Soldier.TemplateId, to, kind.Amount));
        Realm.Feature<ArmyFeature>().Change(player, EUpdateReasonType.SoldierCure, leaving.Concat(arriving));
    }
}
