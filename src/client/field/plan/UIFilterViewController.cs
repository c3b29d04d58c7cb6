namespace Verdanth;

/// <summary>
/// The legend of the map at the farthest zoom: three buttons, of which at most one is selected, and an explanation of the markers that are
/// shown.
/// </summary>
public sealed class UIFilterViewController : Component
{
    private Map<EFilterViewLegend, UIORVEKButton> _buttons = [];
    private UIWidgetBaseSwitcher _categorySwitcher = new();

    protected override void OnActivated()
    {
        var plan = FilterViewManager.Instance;
        foreach (var (legend, button) in _buttons)
            button.OnSelect.Listen(Shown, click => plan.CurrentFilterViewLegend = click.IsSelected ? legend : EFilterViewLegend.Default);
        plan.OnFilterViewLegendChanged.Listen(Shown, Show);
        Show(plan.CurrentFilterViewLegend);
    }

    private void Show(EFilterViewLegend chosen)
    {
        foreach (var (legend, button) in _buttons)
            button.IsSelected = legend == chosen;
        _categorySwitcher.SetActiveWidgets(chosen == EFilterViewLegend.Default ? "None" : chosen.ToString());
    }
}
