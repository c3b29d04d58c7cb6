namespace Verdanth;

/// <summary>A widget of the shop whose contents change, such as a card that shows one package after another.</summary>
public abstract class UIShopWidget : UIWidget
{
    /// <summary>Holds what belongs to the present contents. Clear it before showing others.</summary>
    protected readonly Lifetime _shown = new();

    protected static PackageManager Packages => PackageManager.Instance;

    protected override void HandleRelease()
    {
        base.HandleRelease();
        _shown.Clear();
    }
}
