namespace Verdanth;

/// <summary>What the alliance's store has of one article. The list of them is kept on the device.</summary>
public sealed class AllianceStoreGoodsInfo
{
    public int TemplateId { get; init; }
    public long Amount { get; init; }

    /// <summary>It has been stocked since the player last looked.</summary>
    public bool IsNew { get; set; }
}
