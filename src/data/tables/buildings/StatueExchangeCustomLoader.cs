namespace DataCenter.CustomLoader;

public sealed partial class StatueExchangeCustomLoader
{
    public StatueExchange.DataNode? GetExchangeData(string id)
    {
        var exchange = Loader.Root.GetDataNode(id);
        if (exchange is null)
        {
            DataContext.LogError($"StatueExchangeCustomLoader: Cannot find id '{id}'");
        }

        return exchange;
    }

    /// <summary>The effect that goes with so many statues won.</summary>
    public string? GetExchangeEffectTemplate(string id, long amount) =>
        GetExchangeData(id)?.ReturnDataList.FirstOrDefault(outcome => outcome.ReturnStatue == amount)?.EffectTemplate;
}
