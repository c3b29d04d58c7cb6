using Engine;

namespace Verdanth;

/// <summary>A part of the shop that shows one thing after another.</summary>
public abstract class UIShopWidget : UIWidget
{
    /// <summary>Belongs to what is shown now: clear it before showing something else.</summary>
    protected readonly Lifetime _shown = new();

    protected static PackageManager Packages => PackageManager.Instance;

    protected override void HandleRelease()
    {
        base.HandleRelease();
        _shown.Clear();
    }
}
