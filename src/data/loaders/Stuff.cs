namespace DataCenter;

/// <summary>Converts a thing from the type and id that sheets use for it into the record that servers use.</summary>
public static class Stuff
{
    /// <summary>Returns null when no table has the thing, and for kinds of things that a player can't own.</summary>
    public static StuffData? ToRecord(DataLoaders loaders, EStuffType type, string id, long amount)
    {
        // The inventory keeps boxes and choices as items.
        var kind = type is EStuffType.Box or EStuffType.Select ? EStuffType.Item : type;
        return TemplateIdOf(loaders, kind, id) is { } templateId ? StuffData.Of(kind, templateId, amount) : null;
    }

    /// <summary>Whether the thing that a sheet names exists. A box or a choice is named by its own id or by that of its item.</summary>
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
