using DataCenter;
using DataCenter.EventItemExchange;

namespace Verdanth;

/// <summary>One offer of an exchange event: its price, its rewards, and how many exchanges are left.</summary>
public sealed class EventItemExchangeInfo(ExchangeInfoNode row, ECivilizationType excludedCivilization)
{
    private int _exchangeCount;

    public int Index => row.Index;
    public int TotalExchangeAmount => row.ExchangeNumber ?? 0;
    public int ExchangeAmountLeft => Math.Max(0, TotalExchangeAmount - _exchangeCount);
    public IReadOnlyList<IStuff> ExchangeItems => row.ExchangeStuffList;

    /// <summary>
    /// What the player gets. Rewards of the type `CivilizationReward` are left out for players of the excluded civilization.
    /// </summary>
    public IEnumerable<UIStuffIcon.DataParam> ExchangeRewards
    {
        get
        {
            var isExcluded = MyCharacterContextManager.Instance.OriginalCivilizationType == excludedCivilization;
            return QuestRewards.Of(row.ExchangeRewardList.Where(one => !isExcluded || one.StuffType != EStuffType.CivilizationReward));
        }
    }

    public void UpdateData(EventItemExchangeData data) => _exchangeCount = Math.Max(0, data.exchangeCount);

    public bool CanExchange() => CanExchangeCounts() > 0;

    /// <summary>How many exchanges the player can pay for, of those that are left.</summary>
    public long CanExchangeCounts() =>
        ExchangeItems
            .Where(static item => item.StuffAmount > 0)
            .Select(static item => StuffUtil.CanExchangeStuffAmount(item.StuffType, item.StuffId, item.StuffAmount))
            .Append(ExchangeAmountLeft)
            .Min();
}
