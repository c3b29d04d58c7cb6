/*
 * Binds the controls of a settings window to the static `Options`, which holds the values, so the
 * window keeps no copy of its own. `HandleInitialize` passes each control with its current value
 * and a setter to `Level`, `Volume` or `Switch`, which fill the control and then listen until
 * `_disposables` ends. Most setters only write one option. Quality goes through `OnQualityChosen`,
 * which may also move the frame rate and its slider.
 */
using DataCenter;

namespace Verdanth;

/// <summary>Settings for graphics, sound and questions before purchases. Each change takes effect at once.</summary>
public sealed class UINormalSettingPopup : UIPopupBase
{
    private Slider? _graphicQualitySlider,
        _graphicFrameSlider;
    private Slider? _masterVolumeicSlider,
        _bgmVolumeicSlider,
        _sfxVolumeicSlider,
        _voiceVolumeicSlider;
    private Label? _recommandGraphicQualityText;
    private Toggle? _showGraphicSimplificationUI,
        _useGemNoticeToggle;
    private Toggle? _useDoNotNoticeAllianceStorePurchageCheckToggle,
        _useDoNotNoticeAllianceStoreAddGoodsCheckToggle;

    /// <summary>Sets each control before listening to it, so that showing an option does not count as a change.</summary>
    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        Level(_graphicQualitySlider, Options.GraphicQuality, OnQualityChosen);
        Level(_graphicFrameSlider, Options.GraphicFrame, static level => Options.GraphicFrame = level);
        Volume(_masterVolumeicSlider, Options.MasterVolume, static volume => Options.MasterVolume = volume);
        Volume(_bgmVolumeicSlider, Options.BGMVolume, static volume => Options.BGMVolume = volume);
        Volume(_sfxVolumeicSlider, Options.SfxVolume, static volume => Options.SfxVolume = volume);
        Volume(_voiceVolumeicSlider, Options.VoiceVolume, static volume => Options.VoiceVolume = volume);
        Switch(_showGraphicSimplificationUI, Options.Simplification, static isOn => Options.Simplification = isOn);
        // Simplification can also change outside this toggle, so the toggle follows the option; it
        // is set quietly so that this does not come back as a change by the player.
        Options.SubscribeSimplification(isOn => _showGraphicSimplificationUI.OrNull()?.SetQuietly(isOn)).EndWith(_disposables);
        // The option stores "do not ask" while the toggle shows "ask", so the value is inverted
        // both when read and when written: a stored true shows as off.
        Switch(_useGemNoticeToggle, !Options.DoNotNoticeGemUse, static asks => Options.DoNotNoticeGemUse = !asks);
        Switch(
            _useDoNotNoticeAllianceStorePurchageCheckToggle,
            !Options.DoNotNoticeAllianceStorePurchageCheck,
            static asks => Options.DoNotNoticeAllianceStorePurchageCheck = !asks
        );
        Switch(
            _useDoNotNoticeAllianceStoreAddGoodsCheckToggle,
            !Options.DoNotNoticeAllianceStoreAddGoodsCheck,
            static asks => Options.DoNotNoticeAllianceStoreAddGoodsCheck = !asks
        );

        // A recommendation outside 0 to 2 leaves the name empty in the sentence below.
        var recommended = OptionsResource.Instance.GetRecommandGraphicQuality() switch
        {
            0 => StringTable.GetUIString("Progress_Low"),
            1 => StringTable.GetUIString("Progress_Middle"),
            2 => StringTable.GetUIString("Progress_High"),
            _ => "",
        };
        _recommandGraphicQualityText.SetTextSafe(StringUtil.FormatUI("NormalSetting_Visual_Graphic_Explain", recommended));
    }

    // With the lowest quality, the frame rate is set to the lowest as well. With a better one, that from before comes back.
    private void OnQualityChosen(int level)
    {
        const int Lowest = (int)Options.EOptionLevelType.Lower;
        // Must be read before the next line overwrites the old quality.
        var wasLowest = Options.GraphicQuality == Lowest;
        Options.GraphicQuality = level;
        if (level == Lowest)
        {
            // Choosing the lowest quality twice in a row must not replace the remembered frame
            // rate with the lowest one.
            if (!wasLowest)
                Options.GraphicFrameBefore = Options.GraphicFrame;
            SetFrameRate(Lowest);
        }
        else if (wasLowest && Options.GraphicFrame == Lowest)
            SetFrameRate(Options.GraphicFrameBefore);
        UIManager.Instance.OpenPopupAsync("UIGraphicChangeNoticePopup");
    }

    /// <summary>
    /// Writes the option itself, since the slider's listener reacts only to a release.
    /// </summary>
    private void SetFrameRate(int level)
    {
        Options.GraphicFrame = level;
        if (_graphicFrameSlider.IsAlive())
            _graphicFrameSlider.Value = level;
    }

    // Binds a slider of levels. The option changes when the slider is released, since a change may load other pictures.
    private void Level(Slider? slider, int level, Action<int> chosen)
    {
        if (!slider.IsAlive())
            return;
        slider.Value = level;
        // The cast drops any fraction, so 1.9 becomes level 1.
        slider.Released.Listen(_disposables, value => chosen((int)value));
    }

    /// <summary>
    /// Listens to each change rather than the release, so the volume follows the drag. The option
    /// is written first because `ApplyOptions` comes after it. A missing slider is skipped and its
    /// option stays as it is.
    /// </summary>
    private void Volume(Slider? slider, float volume, Action<float> changed)
    {
        if (!slider.IsAlive())
            return;
        slider.Value = volume;
        slider.Changed.Listen(
            _disposables,
            value =>
            {
                changed((float)value);
                SoundManager.ApplyOptions();
            }
        );
    }

    private void Switch(Toggle? toggle, bool isOn, Action<bool> changed)
    {
        if (!toggle.IsAlive())
            return;
        toggle.IsOn = isOn;
        toggle.Changed.Listen(_disposables, changed);
    }
}
