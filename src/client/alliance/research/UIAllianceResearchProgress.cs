using Engine;

namespace Verdanth;

/// <summary>The alliance's research that runs, with the time that it still takes.</summary>
public sealed class UIAllianceResearchProgress : UIWidget
{
    private Picture? _iconImage;
    private Label? _nameText;
    private UIORVEKText? _remainTimeText;
    private Slider? _slider;
    private AllianceResearchInfo? _info;

    /// <summary>Null hides it.</summary>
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
        if (_info is { ResearchTime.Ticks: > 0 } info)
            _slider?.Value = 1 - (info.EndTime - TimeUtil.Now) / info.ResearchTime;
    }
}
