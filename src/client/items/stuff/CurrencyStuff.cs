using DataCenter;
using DataCenter.Currency;

namespace Verdanth;

/// <summary>A currency. Two kinds can count as one balance: free gems and bought ones.</summary>
public sealed class CurrencyStuff(CurrencyData record) : ResourceStuffBase(EStuffType.Currency, record.amount)
{
    public CurrencyDataNode? Node { get; } = DataContext.Tables.Currency.GetCurrencyDataNode(record.type);

    public ECurrencyType CurrencyType { get; } = record.type;
    public override string Id { get; } = record.type.ToString();
    public override int TemplateId => (int)CurrencyType;

    /// <summary>
    /// What the player can spend: for free and bought gems, the sum of both. Setting it changes only the amount of this currency.
    /// </summary>
    public override long Amount
    {
        get => OwnAmount + (OtherHalf is { } other ? MyCharacterContextManager.Instance.GetResourceData(other)?.OwnAmount ?? 0 : 0);
        set => base.Amount = value;
    }

    private ECurrencyType? OtherHalf { get; } =
        DataContext.Tables.Currency.CurrencyDataList.FirstOrDefault(row => row.PreCurrencyId == record.type)?.Id
        ?? DataContext.Tables.Currency.GetCurrencyDataNode(record.type)?.PreCurrencyId;
}
