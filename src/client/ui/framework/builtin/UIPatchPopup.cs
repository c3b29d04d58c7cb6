using System.Globalization;

namespace Verdanth;

/// <summary>Shows how much of the new content has arrived.</summary>
public sealed class UIPatchPopup : UIBuiltInPopupBase
{
    private Func<double?>? _fetched;
    private UIVideo? _video;

    [Required]
    private Slider _progressSlider;

    [Required]
    private Label _rateText;

    /// <summary>
    /// Shows the progress that `fetched` returns, from 0 to 1. It is called in each frame; when it returns null, the popup closes.
    /// </summary>
    public void Follow(Func<double?> fetched, bool withFilm)
    {
        _fetched = fetched;
        _video.SetActiveSafe(withFilm);
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        if (_video is { Owner.Active: true })
            _video.PlayDone(static () => { });
    }

    protected override void OnFrame()
    {
        if (_fetched is null || IsClosingOrClosed)
            return;
        if (_fetched() is not { } part)
        {
            Close();
            return;
        }
        _progressSlider.Value = part;
        _rateText.Text = string.Create(CultureInfo.InvariantCulture, $"{part * 100:F0}%");
    }
}
