using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>The colours of the titles' names.</summary>
public sealed class UIKingdomTitleResource : AssetSingleton<UIKingdomTitleResource>
{
    private Map<EKingdomTitleTier, string> _colors = [];

    /// <summary>As markup writes it.</summary>
    public string GetKingdomTitleTierColor(EKingdomTitleTier tier) => _colors.Get(tier) ?? "#FFFFFF";
}
