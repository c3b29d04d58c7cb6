namespace DataCenter;

/// <summary>Turns what sheets call a thing, its kind and its id, into the record that servers name it by.</summary>
public static class Stuff
{
    /// <summary>Null for a thing that no table has, and for kinds that nobody can own.</summary>
    public static StuffData? ToRecord(DataLoaders loaders, EStuffType type, string id, long amount)
    {
        // Boxes and choices lie in the inventory as items.
        var kind = type is EStuffType.Box or EStuffType.Select ? EStuffType.Item : type;
        return TemplateIdOf(loaders, kind, id) is { } templateId ? StuffData.Of(kind, templateId, amount) : null;
    }

    /// <summary>Whether a sheet may name such a thing. Boxes and choices go by the item that holds them or by their own id.</summary>
    internal static bool Exists(DataLoaders loaders, EStuffType type, string id) =>
        type switch
        {
            EStuffType.None => true,
            EStuffType.Box => loaders.BoxLoader.Root.GetDataNode(id) is not null || Exists(loaders, EStuffType.Item, id),
            EStuffType.Select => loaders.SelectLoader.Root.GetDataNode(id) is not null || Exists(loaders, EStuffType.Item, id),
            EStuffType.Gacha => loaders.GachaLoader.Root.GetDataNode(id) is not null,
            EStuffType.CivilizationReward => loaders.CivilizationRewardLoader.Root.GetDataNode(id) is not null,
            EStuffType.AllianceCurrency => Enum.TryParse<EAllianceCurrencyType>(id, ignoreCase: true, out var currency)
                && Enum.IsDefined(currency),
            _ => TemplateIdOf(loaders, type, id) is not null,
        };

    private static int? TemplateIdOf(DataLoaders loaders, EStuffType kind, string id) =>
        kind switch
        {
            EStuffType.Currency => Enum.TryParse<ECurrencyType>(id, ignoreCase: true, out var currency)
            && loaders.CurrencyLoader.Root.GetCurrencyDataNode(currency) is not null
                ? (int)currency
                : null,
            EStuffType.Point => Enum.TryParse<EPointType>(id, ignoreCase: true, out var point)
            && loaders.PointLoader.Root.GetPointDataNode(point) is not null
                ? (int)point
                : null,
            EStuffType.Item => loaders.ItemNormalLoader.Root.GetDataNode(id)?.TemplateId,
            EStuffType.Commander => loaders.CommanderBasicLoader.Root.GetDataNode(id)?.TemplateId,
            EStuffType.Soldier => loaders.SoldierLoader.Root.GetDataNode(id)?.TemplateId,
            EStuffType.AllianceGift => loaders.AllianceGiftLoader.Root.GetDataNode(id)?.TemplateId,
            _ => null,
        };
}
