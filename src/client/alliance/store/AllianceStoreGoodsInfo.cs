namespace Verdanth;

/// <summary>The stock of one article in the alliance's store. The list of all articles is saved on the device.</summary>
public sealed class AllianceStoreGoodsInfo
{
    public int TemplateId { get; init; }
    public long Amount { get; init; }

    /// <summary>True when the article was stocked after the player last looked at the store.</summary>
    public bool IsNew { get; set; }
}
