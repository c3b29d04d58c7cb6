namespace DataCenter.CustomLoader;

public sealed partial class StatueExchangeCustomLoader
{
    public StatueExchange.DataNode? GetExchangeData(string id)
    {
        var exchange = Loader.Root.GetDataNode(id);
        if (exchange is null)
            DataContext.LogError($"StatueExchangeCustomLoader: Cannot find id '{id}'");

        return exchange;
    }

    /// <summary>Returns the visual effect that is shown when an exchange brings this many statues.</summary>
    public string? GetExchangeEffectTemplate(string id, long amount) =>
        GetExchangeData(id)?.ReturnDataList.FirstOrDefault(outcome => outcome.ReturnStatue == amount)?.EffectTemplate;
}
