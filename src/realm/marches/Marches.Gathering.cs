using DataCenter;
using GatherRow = DataCenter.FieldObjectGather.DataNode;

namespace Realm;

/// <summary>
/// Gathering: a troop fills its load at a gather point, at a speed that its owner's bonuses raise. A troop that is called back keeps what
/// it has gathered.
/// </summary>
internal sealed partial class Marches
{
    // The longest time that a computer-played neighbour's troop gathers. It is short, so that players see these troops come and go.
    private const int NeighbourGatherSeconds = 300;

    public GatherRow? RowOf(GatherObjectData point) =>
        Array.Find(realm.Tables.FieldObjectGather.DataList, row => row.GatherObjectType == point.gatherType);

    /// <summary>Returns how much the troop has gathered at its present point so far.</summary>
    public long GatheredBy(March march)
    {
        if (march.Gathering is not { } work)
            return 0;
        var now = realm.Now.UtcDateTime;
        return now >= work.endTime ? work.maxLoadAmount : (long)((now - work.startTime).TotalSeconds * work.speedUpGathering);
    }

    /// <summary>Returns how much more load the troop's soldiers can carry.</summary>
    public long FreeLoadOf(March march)
    {
        var own = march.Able.Sum(group => group.amount * (realm.Tables.Soldier.GetDataNodeByIndex(group.templateId)?.ResourceLoad ?? 0));
        var load = (long)TroopRules.GetLoad(realm.Stats.Of(march.Owner), own, march.Main, march.Sub);
        return Math.Max(0, load - march.Troop.troopCurrency.Sum(cargo => cargo.amount * WeightOf(cargo.currencyType)));
    }

    /// <summary>Begins to gather. Returns false when the point is taken, the troop is full or its owner may not gather there.</summary>
    public bool Gather(March march, GatherObjectData point)
    {
        if (point.troopObjectId != 0 || RowOf(point) is not { } row)
            return false;
        if (march.Owner is { } owner && realm.Feature<MarchFeature>().CheckGathering(owner, point) != EResultCS.Success)
            return false;
        var pace = PaceOf(march, row);
        // After the realm's start a troop may have fewer soldiers than when it began to gather. It still gathers the amount that was set
        // then.
        var amount = Math.Max(march.Before?.GatherAmount ?? 0, MostFrom(point, row, march));
        if (march.Owner is null)
            amount = Math.Min(amount, (long)(pace * NeighbourGatherSeconds));
        if (amount <= 0)
            return false;
        Work(march, (march.Before?.Since ?? realm.Now).UtcDateTime, pace, amount);
        (point.troopObjectId, point.templeLevel) = (march.Troop.objectId, march.Troop.templeLevel);
        Stay(march, point.objectId);
        ShowPoint(point);
        return true;
    }

    private long MostFrom(GatherObjectData point, GatherRow row, March march) =>
        Math.Min(point.amount, FreeLoadOf(march) / row.CurrencyLoad);

    // `start` is when the troop would have begun if it had always gathered at this pace.
    private void Work(March march, DateTime start, double pace, long amount)
    {
        march.Gathering = new GatherData
        {
            startTime = start,
            endTime = start.AddSeconds(amount / pace),
            speedUpGathering = pace,
            maxLoadAmount = amount,
        };
        Later(march, march.Gathering.endTime - realm.Now.UtcDateTime, () => GoHome(march));
    }

    // Applies changed bonuses to a troop that gathers. What it has gathered stays, and the amount that it will gather never shrinks.
    private void ChangePace(March march)
    {
        if (march.Gathering is not { } work || map.Find(march.Troop.stayAt) is not GatherObjectData point || RowOf(point) is not { } row)
            return;
        var (now, pace) = (realm.Now.UtcDateTime, PaceOf(march, row));
        var amount = Math.Max(work.maxLoadAmount, MostFrom(point, row, march));
        if (pace != work.speedUpGathering || amount != work.maxLoadAmount)
            Work(march, now - (now - work.startTime) * (work.speedUpGathering / pace), pace, amount);
    }

    /// <summary>Returns the work at a gather point with the amount so far; empty when nobody gathers there.</summary>
    public GatherData WorkAt(GatherObjectData point)
    {
        if (Find(point.troopObjectId) is not { Gathering: { } work } march)
            return new GatherData();
        work.amount = GatheredBy(march);
        return work;
    }

    private void EndGathering(March march)
    {
        var amount = GatheredBy(march);
        march.Gathering = null;
        if (map.Find(march.Troop.stayAt) is not GatherObjectData point || point.troopObjectId != march.Troop.objectId)
            return;
        (point.troopObjectId, point.templeLevel) = (0, 0);
        point.amount -= amount;
        map.WildChanged();
        if (amount > 0 && Enum.TryParse<ECurrencyType>(RowOf(point)?.ResourceDataNode.StuffId, out var currency))
        {
            var extra = TroopRules.Bonus(amount, BonusOf(march, EStatType.Gathering_GainAdditionalResourceRatio, currency.ToString()));
            march.Troop.troopCurrency.Add(new TroopCurrencyData { currencyType = currency, amount = amount + extra });
            map.Sight.Tell(new UpdateTroopCargoData { objectId = march.Troop.objectId, troopcurrency = march.Troop.troopCurrency });
            var report = new GatherReportMailSchema
            {
                gatherLevelTemplateId = point.gatherObjectLevelTemplateId,
                position = point.position,
                amount = amount,
                additionalGainAmount = extra,
            };
            if (march.Owner is { } owner)
                realm.Mail.Send(
                    owner,
                    EMailCategory.Report,
                    EMailContentsType.GatherReport,
                    report,
                    amend: static mail => mail.isRead = true
                );
        }
        if (point.amount <= 0)
            map.Replace(point);
        else
            ShowPoint(point);
    }

    // Returns how much of the resource the troop gathers in a second.
    private double PaceOf(March march, GatherRow row)
    {
        var pace = row.LoadSpeed ?? 1.0 / (row.LoadTime ?? 1);
        return pace * (1 + BonusOf(march, EStatType.SpeedUp_Gathering, row.ResourceDataNode.StuffId) / 100);
    }

    private float BonusOf(March march, EStatType type, string currency)
    {
        var stats = realm.Stats.Of(march.Owner);
        return stats.GetTotal(type)
            + stats.GetTotal(type, EStatTargetType.Currency, currency)
            + (march.Main?.GetAbilityAndSkillValue(type, EStatTargetType.Currency, currency) ?? 0)
            + (march.Sub?.GetSkillValue(type, EStatTargetType.Currency, currency) ?? 0);
    }

    public int WeightOf(ECurrencyType currency) =>
        Array.Find(realm.Tables.FieldObjectGather.DataList, row => row.ResourceDataNode.StuffId == currency.ToString())?.CurrencyLoad ?? 1;

    /// <summary>Returns how much of its resource a gather point holds at first.</summary>
    public long DepositOf(GatherObjectData point) =>
        realm.Tables.FieldObjectGatherLevel.GetDataNodeByIndex(point.gatherObjectLevelTemplateId)?.ResourceDeposit ?? 0;

    public void Refill(GatherObjectData point)
    {
        point.amount = DepositOf(point);
        map.WildChanged();
        ShowPoint(point);
    }

    private void ShowPoint(GatherObjectData point) =>
        map.Sight.Tell(
            new UpdateGatherObjectData
            {
                objectId = point.objectId,
                gatherObjectLevelTemplateId = point.gatherObjectLevelTemplateId,
                troopObjectId = point.troopObjectId,
                templeLevel = point.templeLevel,
                amount = point.amount,
            }
        );
}
