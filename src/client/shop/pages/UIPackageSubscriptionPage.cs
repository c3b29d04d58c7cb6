/*
 * Shows subscriptions whose cards may differ in template from row to row. Each update filters the
 * packages by whether their template loads, and the list then asks by index for the data and the
 * template.
 */
namespace Verdanth;

/// <summary>The subscriptions, each on the card that its row names. One whose template cannot be loaded is left out.</summary>
public sealed class UIPackageSubscriptionPage : UIPackagePageBase
{
    [Required]
    private UIScrollListView _scrollListView;

    /// <summary>
    /// Keeps a failed load as null, so that address is not tried again. The lookup therefore tests
    /// for the key and not for null.
    /// </summary>
    private readonly Dictionary<string, Template?> _templates = [];

    public override void OnUpdated(PackagePageDataBase page)
    {
        base.OnUpdated(page);
        var packages = page.GetAvailablePackages()
            .OfType<SubscriptionPackageDataContext>()
            .Where(one => TemplateOf(one) is not null)
            .ToList();
        // The callbacks capture this update's list, so they are set anew before `ResetItems`
        // passes its count.
        _scrollListView.Initialize(
            index => packages[index],
            static _ => new OrvekScrollVHExtention<UIPackageSubscriptionItem, SubscriptionPackageDataContext>(
                static (card, one) => card.SetData(one)
            ),
            index => TemplateOf(packages[index])
        );
        _scrollListView.ResetItems(packages.Count, keepPlace: true);
    }

    /// <summary>
    /// Saved on opening, since one look at the page is enough to clear its badge.
    /// </summary>
    public override void OnPageActivated() => SavePageReddot();

    private Template? TemplateOf(SubscriptionPackageDataContext subscription)
    {
        var address = subscription.PagePackageNode.PackageTemplate;
        if (!_templates.ContainsKey(address))
            _templates[address] = Assets.Get<Template>(address).EndWith(Life).Value;
        return _templates[address];
    }
}
