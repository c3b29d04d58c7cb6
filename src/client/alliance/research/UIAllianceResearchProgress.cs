/*
 * Set keeps the research in _info and fills the texts and icon, while a periodic Tick works out
 * the slider from that same field until the widget's disposables end it.
 */
namespace Verdanth;

/// <summary>Shows the alliance's running research and the time that is left.</summary>
public sealed class UIAllianceResearchProgress : UIWidget
{
    private Picture? _iconImage;
    private Label? _nameText;
    private UIORVEKText? _remainTimeText;
    private Slider? _slider;
    private AllianceResearchInfo? _info;

    /// <summary>Shows a research; null hides the widget.</summary>
    public void Set(AllianceResearchInfo? info)
    {
        _info = info;
        Owner.Active = info is not null;
        if (info is null)
            return;
        _iconImage.SetSpriteSafe(info.Icon);
        _nameText.SetTextSafe($"{info.Name} {info.NextLevel}");
        _remainTimeText.SetTimeTextSafe(info.EndTime);
        Tick();
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        Util.PeriodicCall(Tick, 1).EndWith(_disposables);
    }

    private void Tick()
    {
        // Fails for null and for a zero duration, which could not be divided by. With 4 of 10
        // hours left the slider stands at 1 - 0.4 = 0.6.
        if (_info is { ResearchTime.Ticks: > 0 } info)
            _slider?.Value = 1 - (info.EndTime - TimeUtil.Now) / info.ResearchTime;
    }
}
