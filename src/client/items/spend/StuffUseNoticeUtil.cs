using NetworkMessage;

namespace Verdanth;

/// <summary>Whether the player still wants to be asked before a kind of spending.</summary>
public static class StuffUseNoticeUtil
{
    public static bool CanNoticeGem(EStuffType type, string id) =>
        type == EStuffType.Currency && id is nameof(ECurrencyType.Gem) or nameof(ECurrencyType.Gem_Free) && !Options.DoNotNoticeGemUse;

    public static bool CanNoticeAllianceStorePurchageCheck() => !Options.DoNotNoticeAllianceStorePurchageCheck;

    public static bool CanNoticeAllianceStoreAddGoodsCheck() => !Options.DoNotNoticeAllianceStoreAddGoodsCheck;
}
