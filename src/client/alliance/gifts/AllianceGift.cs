namespace Verdanth;

/// <summary>The player's gifts from the alliance.</summary>
public sealed class AllianceGift
{
    public AllianceGiftLists GiftLists { get; } = new();
}
