using DataCenter;

namespace Verdanth;

/// <summary>
/// The player's own share of what the alliance's resource fields yield. It starts from the amounts that the server has sent, and grows with
/// time up to a limit.
/// </summary>
public sealed class TerritoryBonus
{
    private readonly Dictionary<ECurrencyType, long> _stored = [],
        _earnings = [];
    private DateTime _since;

    public TerritoryBonus(SC_ALLIANCE_RESOURCE_LIST_REQUEST reply)
    {
        _since = TimeUtil.Now;
        foreach (var one in reply.personalCurrencyData)
            _stored[one.type] = one.amount;
        foreach (var fields in reply.allianceResourceCountData)
            if (DataContext.Tables.FieldObjectAllianceResourceObject.GetDataNodeByIndex(fields.templateId) is { } row)
                if (TerritoryRules.GetBonusCurrency(row) is { } currency)
                    _earnings[currency] =
                        _earnings.GetValueOrDefault(currency) + (long)fields.count * row.TerritoryEarningDataNode.StuffAmount;
    }

    public long GetAmount(ECurrencyType currency) =>
        (long)
            TerritoryRules.GrowBonus(
                DataContext.Tables,
                _stored.GetValueOrDefault(currency),
                _earnings.GetValueOrDefault(currency),
                TimeUtil.Now - _since
            );

    /// <summary>Starts all amounts again from 0, after the player has collected them.</summary>
    public void Empty()
    {
        _stored.Clear();
        _since = TimeUtil.Now;
    }
}
