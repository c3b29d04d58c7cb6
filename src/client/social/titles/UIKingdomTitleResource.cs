namespace Verdanth;

/// <summary>The colours of the titles' names.</summary>
public sealed class UIKingdomTitleResource : AssetSingleton<UIKingdomTitleResource>
{
    private Map<EKingdomTitleTier, string> _colors = [];

    /// <summary>Returns the colour of a title's name, as colour tags in texts take it.</summary>
    public string GetKingdomTitleTierColor(EKingdomTitleTier tier) => _colors.Get(tier) ?? "#FFFFFF";
}
