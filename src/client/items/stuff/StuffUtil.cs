using DataCenter;

namespace Verdanth;

/// <summary>
/// Looks up what a type and an id of stuff stand for: how much the player has of it, its name and icon, and its id on the server.
/// </summary>
public static class StuffUtil
{
    /// <summary>Returns how much of this stuff the player has; 0 for kinds that are not counted here, such as soldiers.</summary>
    public static long GetAmount(EStuffType stuffType, string stuffId) =>
        stuffType switch
        {
            EStuffType.Currency or EStuffType.Point => MyCharacterContextManager.Instance.GetResourceAmount(stuffId),
            EStuffType.AllianceCurrency => AllianceManager
                .Instance.GetAllianceCurrency(FindAllianceCurrency(stuffId)?.Id ?? EAllianceCurrencyType.Count)
                ?.Amount
                ?? 0,
            EStuffType.Item or EStuffType.Gacha => InventoryManager.Instance.GetItemHaveAmount(stuffId),
            EStuffType.Commander => CommanderManager.Instance.IsExistCommander(stuffId) ? 1 : 0,
            _ => 0,
        };

    public static bool IsEnoughStuff(EStuffType stuffType, string stuffId, long amount) => GetAmount(stuffType, stuffId) >= amount;

    public static bool IsEnoughStuff(IStuff stuff) => IsEnoughStuff(stuff.StuffType, stuff.StuffId, stuff.StuffAmount);

    /// <summary>Returns how many times the player could pay this amount.</summary>
    public static long CanExchangeStuffAmount(EStuffType stuffType, string stuffId, long amount) =>
        amount == 0 ? 0 : GetAmount(stuffType, stuffId) / amount;

    /// <summary>Returns 0 for an id that no table has.</summary>
    public static int GetTemplateIdFromId(EStuffType stuffType, string stuffId) =>
        stuffType switch
        {
            EStuffType.Currency => Enum.TryParse<ECurrencyType>(stuffId, ignoreCase: true, out var type) ? (int)type : 0,
            EStuffType.AllianceCurrency => Enum.TryParse<EAllianceCurrencyType>(stuffId, ignoreCase: true, out var type) ? (int)type : 0,
            EStuffType.Point => Enum.TryParse<EPointType>(stuffId, ignoreCase: true, out var type) ? (int)type : 0,
            EStuffType.Item => DataContext.Tables.ItemNormal.GetDataNode(stuffId)?.TemplateId ?? 0,
            EStuffType.Commander => DataContext.Tables.CommanderBasic.GetDataNode(stuffId)?.TemplateId ?? 0,
            EStuffType.Soldier => DataContext.Tables.Soldier.GetDataNode(stuffId)?.TemplateId ?? 0,
            EStuffType.AllianceGift => DataContext.Tables.AllianceGift.GetDataNode(stuffId)?.TemplateId ?? 0,
            _ => 0,
        };

    public static string? GetIdFromTempleteId(EStuffType stuffType, int templateId) =>
        stuffType switch
        {
            EStuffType.Currency => ((ECurrencyType)templateId).ToString(),
            EStuffType.AllianceCurrency => ((EAllianceCurrencyType)templateId).ToString(),
            EStuffType.Point => ((EPointType)templateId).ToString(),
            EStuffType.Item => DataContext.Tables.ItemNormal.GetDataNodeByIndex(templateId)?.Id,
            EStuffType.Commander => DataContext.Tables.CommanderBasic.GetDataNodeByIndex(templateId)?.Id,
            EStuffType.Soldier => DataContext.Tables.Soldier.GetDataNodeByIndex(templateId)?.Id,
            _ => null,
        };

    /// <summary>
    /// Converts the server's data into a type and an id as the tables' rows name them. `Box`, `Select` and `Gacha` become the item that is
    /// opened.
    /// </summary>
    public static UIStuffIcon.DataParam ToParam(StuffData data)
    {
        var id = data.type switch
        {
            EStuffType.Box or EStuffType.Select => GetIdFromTempleteId(EStuffType.Item, data.templateId),
            EStuffType.Gacha => FindGachaItem(data.templateId)?.Id,
            EStuffType.AllianceGift => DataContext.Tables.AllianceGift.GetDataNodeByIndex(data.templateId)?.Id,
            _ => GetIdFromTempleteId(data.type, data.templateId),
        };
        var type = data.type is EStuffType.Box or EStuffType.Select or EStuffType.Gacha ? EStuffType.Item : data.type;
        return new UIStuffIcon.DataParam(type, id ?? $"{data.templateId}", data.amount);
    }

    /// <summary>Returns the tab of the bag in which this stuff is shown.</summary>
    public static EItemInventoryCategory GetInventoryCategory(EStuffType stuffType, string stuffId) =>
        stuffType == EStuffType.Item && DataContext.Tables.ItemNormal.GetDataNode(stuffId) is { } row
            ? row.InventoryCategory
            : EItemInventoryCategory.Resource;

    /// <summary>Converts a box's gifts to the buyer's alliance, so that icons can show them among the box's other contents.</summary>
    public static List<UIStuffIcon.DataParam> CopyAllianceGiftToBoxData(IEnumerable<DataCenter.Box.AllianceGiftDataNode> gifts) =>
        [.. gifts.Select(static gift => new UIStuffIcon.DataParam(gift))];

    public static DataCenter.Currency.CurrencyDataNode? FindCurrency(string id) =>
        Enum.TryParse<ECurrencyType>(id, ignoreCase: true, out var type) ? DataContext.Tables.Currency.GetCurrencyDataNode(type) : null;

    public static DataCenter.Point.PointDataNode? FindPoint(string id) =>
        Enum.TryParse<EPointType>(id, ignoreCase: true, out var type) ? DataContext.Tables.Point.GetPointDataNode(type) : null;

    public static DataCenter.AllianceCurrency.CurrencyDataNode? FindAllianceCurrency(string id) =>
        Enum.TryParse<EAllianceCurrencyType>(id, ignoreCase: true, out var type)
            ? DataContext.Tables.AllianceCurrency.GetCurrencyDataNode(type)
            : null;

    /// <summary>Returns an icon or a portrait by the name that a row has for it.</summary>
    public static Sprite? FindIcon(string? name) => ItemNormalResource.Instance.FindIcon(name);

    /// <summary>Returns the picture with the numeral of a soldier's tier.</summary>
    public static Sprite? FindTierIcon(int tier) => FindIcon($"tier-{tier}");

    /// <summary>Returns null for an id that no table has.</summary>
    public static Sprite? GetIcon(EStuffType stuffType, string stuffId) =>
        FindIcon(
            stuffType switch
            {
                EStuffType.Currency => FindCurrency(stuffId)?.Icon,
                EStuffType.Point => FindPoint(stuffId)?.Icon,
                EStuffType.AllianceCurrency => FindAllianceCurrency(stuffId)?.Icon,
                EStuffType.Item or EStuffType.Box or EStuffType.Select => DataContext.Tables.ItemNormal.GetDataNode(stuffId)?.Icon,
                EStuffType.Commander => DataContext.Tables.CommanderBasic.GetDataNode(stuffId)?.FacePortraitPath,
                EStuffType.Soldier => DataContext.Tables.Soldier.GetDataNode(stuffId)?.FacePortraitPath,
                EStuffType.AllianceGift => DataContext.Tables.AllianceGift.GetDataNode(stuffId)?.Icon,
                _ => null,
            }
        );

    public static string? GetName(EStuffType stuffType, string stuffId) =>
        stuffType switch
        {
            EStuffType.Currency => StringTable.GetCurrencyNameString(stuffId),
            EStuffType.AllianceCurrency => StringTable.GetAllianceCurrencyNameString(stuffId),
            EStuffType.Point => StringTable.GetPointNameString(stuffId),
            EStuffType.Item or EStuffType.Gacha or EStuffType.AllianceGift => StringTable.GetItemNameString(stuffId),
            EStuffType.Commander => StringTable.GetCommanderNameString(stuffId),
            EStuffType.Soldier => StringTable.GetUnitNameString(stuffId),
            _ => null,
        };

    public static string? GetName(EStuffType stuffType, int templateId) =>
        GetIdFromTempleteId(stuffType, templateId) is { } id ? GetName(stuffType, id) : null;

    private static DataCenter.ItemNormal.DataNode? FindGachaItem(int gachaTemplateId)
    {
        var gachaId = DataContext.Tables.Gacha.GetDataNodeByIndex(gachaTemplateId)?.Id;
        return DataContext.Tables.ItemNormal.DataList.FirstOrDefault(row =>
            row.RewardTypeInfoNode is { StuffType: EStuffType.Gacha } reward && reward.StuffId == gachaId
        );
    }
}
