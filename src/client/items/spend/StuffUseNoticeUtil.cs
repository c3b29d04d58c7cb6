namespace Verdanth;

/// <summary>Tells which questions before spending something are switched on. The player can switch each of them off.</summary>
public static class StuffUseNoticeUtil
{
    public static bool CanNoticeGem(EStuffType type, string id) =>
        type == EStuffType.Currency && id is nameof(ECurrencyType.Gem) or nameof(ECurrencyType.Gem_Free) && !Options.DoNotNoticeGemUse;

    public static bool CanNoticeAllianceStorePurchageCheck() => !Options.DoNotNoticeAllianceStorePurchageCheck;

    public static bool CanNoticeAllianceStoreAddGoodsCheck() => !Options.DoNotNoticeAllianceStoreAddGoodsCheck;
}
