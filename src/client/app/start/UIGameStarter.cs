using System.Globalization;
using DataCenter;

namespace Verdanth;

/// <summary>Shows the start's progress, and is removed when the start is over.</summary>
public sealed class UIGameStarter : Component
{
    // The bar moves smoothly towards the progress of the start: after a second, this part of the distance to it is left.
    private const double LeftAfterSecond = 0.0005;

    // The bar stays hidden for this time, since most starts are over by then.
    private const double QuietSeconds = 0.8;
    private const double FadeSeconds = 0.3;

    private SceneObject? _infoRoot;
    private Label? _rateText,
        _countText;
    private Slider? _progressSlider;

    [Required]
    private AlphaGroup _info;
    private SceneObject? _isSetNoticeObject;
    private Label? _noticeText;

    private readonly double _begunAt = GameClock.RealTime;
    private int _index = -2;

    protected override void OnCreated()
    {
        if (_progressSlider is not null)
        {
            _progressSlider.Most = 1;
            _progressSlider.Value = 0;
        }
        if (_isSetNoticeObject is not null)
            _isSetNoticeObject.Active = false;
        Run(ShowNotice);
        GameStarter.ThrewException.Subscribe(Life, error => _infoRoot.SetActiveSafe(error is null));
        // Hides the start's progress while the popup of a download shows its own.
        BuiltInUIManager.Instance.OnPopupOpenSubject.Subscribe(Life, popup => ShowInfo(popup, false));
        BuiltInUIManager.Instance.OnPopupCloseSubject.Subscribe(Life, popup => ShowInfo(popup, true));
        GameStarter.CurrentStep.Subscribe(
            Life,
            step =>
            {
                if (step is null)
                    Owner.Destroy();
            }
        );
    }

    protected override void OnFrame()
    {
        var (index, count) = (GameStarter.GetCurrentStepIndex(), GameStarter.GetMaxStepCount());
        _info.Alpha = (float)Math.Clamp((GameClock.RealTime - _begunAt - QuietSeconds) / FadeSeconds, 0, 1);
        var part = count > 0 ? (double)Math.Max(0, index) / count : 0;
        if (_progressSlider is not null && _progressSlider.Value != part)
        {
            var left = (part - _progressSlider.Value) * Math.Pow(LeftAfterSecond, GameClock.RealDelta);
            _progressSlider.Value = Math.Abs(left) < 0.001 ? part : part - left;
        }
        if (index == _index)
            return;
        _index = index;
        if (_countText is not null)
            _countText.Text = $"{index}/{count}";
        if (_rateText is not null)
            _rateText.Text = string.Create(CultureInfo.InvariantCulture, $"{part * 100:F1}%");
    }

    private void ShowInfo(UIBuiltInPopupBase popup, bool isShown)
    {
        if (popup is UIPatchPopup)
            _infoRoot.SetActiveSafe(isShown);
    }

    private async Task ShowNotice(CancellationToken token)
    {
        await Wait.Until(
            () =>
                DataManager.IsCreated
                && DataManager.Instance.StringBuiltInUI is not null
                && DataManager.ForLoadCachedISOLanguage is not null,
            token
        );
        if (_noticeText is not null)
            _noticeText.Text = StringTable.GetBuiltInUIString("CdnInitiallizing");
        if (_isSetNoticeObject is not null)
            _isSetNoticeObject.Active = true;
    }
}
