using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>What rows call a thing, its kind and its id, put to the player's possessions, to texts and to the ids of the servers.</summary>
public static class StuffUtil
{
    /// <summary>How much of it the player has.</summary>
    public static long GetAmount(EStuffType stuffType, string stuffId) =>
        stuffType switch
        {
            EStuffType.Currency or EStuffType.Point => MyCharacterContextManager.Instance.GetResourceAmount(stuffId),
            EStuffType.Item => InventoryManager.Instance.GetAmount(stuffId),
            _ => 0,
        };

    public static bool IsEnoughStuff(EStuffType stuffType, string stuffId, long amount) => GetAmount(stuffType, stuffId) >= amount;

    /// <summary>How often the amount can be spent.</summary>
    public static long CanExchangeStuffAmount(EStuffType stuffType, string stuffId, long amount) =>
        amount == 0 ? 0 : GetAmount(stuffType, stuffId) / amount;

    /// <summary>0 for what no table knows.</summary>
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

    public static Sprite? GetIcon(EStuffType stuffType, string stuffId) =>
        GetIconName(stuffType, stuffId) is { } icon ? CurrencyResource.Instance?.GetIcon(icon) : null;

    /// <summary>Null for what no table knows.</summary>
    public static string? GetIconName(EStuffType stuffType, string stuffId) =>
        stuffType switch
        {
            EStuffType.Currency => Enum.TryParse<ECurrencyType>(stuffId, ignoreCase: true, out var type)
                ? DataContext.Tables.Currency.GetCurrencyDataNode(type)?.Icon
                : null,
            EStuffType.Point => Enum.TryParse<EPointType>(stuffId, ignoreCase: true, out var type)
                ? DataContext.Tables.Point.GetPointDataNode(type)?.Icon
                : null,
            EStuffType.Item or EStuffType.Box or EStuffType.Select => DataContext.Tables.ItemNormal.GetDataNode(stuffId)?.Icon,
            EStuffType.Commander => "heroes",
            _ => null,
        };

    public static string? GetName(EStuffType stuffType, string stuffId) =>
        stuffType switch
        {
            EStuffType.Currency => StringTable.GetCurrencyNameString(stuffId),
            EStuffType.AllianceCurrency => StringTable.GetAllianceBuildingNameString(stuffId),
            EStuffType.Point => StringTable.GetPointNameString(stuffId),
            EStuffType.Item or EStuffType.Gacha => StringTable.GetItemNameString(stuffId),
            EStuffType.Commander => StringTable.GetCommanderNameString(stuffId),
            EStuffType.Soldier => StringTable.GetUnitNameString(stuffId),
            _ => null,
        };

    public static string? GetName(EStuffType stuffType, int templateId) =>
        GetIdFromTempleteId(stuffType, templateId) is { } id ? GetName(stuffType, id) : null;
}
