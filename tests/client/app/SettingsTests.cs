/*
 * Opens the settings popups from the real templates, without a realm, and checks what their
 * controls do to the options. The constructor loads the templates and registers the popups, and
 * Open brings one up and waits until it is fully open. The tests then set values, tap with
 * Fingers, and step the runtime so that the taps take effect. Since no server answers, a language
 * chosen here must stay without effect.
 */
using Engine;
using Xunit;

namespace Verdanth.Tests;

public sealed class SettingsTests : UITest
{
    public SettingsTests()
    {
        foreach (var file in Directory.GetFiles(Path.Combine(Content, "templates/settings")))
            Template(Path.GetFileNameWithoutExtension(file), File.ReadAllText(file));
        Sheets("LanguageSetting");
        Popups(
            ("UINormalSettingPopup", "isCloseButton"),
            ("UILanguageSettingPopup", "isCloseButton"),
            ("UITryAccountClosePopup", "isCloseButton"),
            ("UIGraphicChangeNoticePopup", "/NoticePopup")
        );
    }

    /// <summary>
    /// The opening needs frames that only this thread runs, so the call is not awaited but the
    /// runtime is driven until the popup reports that it is open, or the test fails after the
    /// limit.
    /// </summary>
    private T Open<T>(string id)
        where T : UIPopupBase
    {
        Manager.OpenPopupAsync(id);
        Assert.True(Runtime.RunUntil(() => Manager.GetOpenedUI<T>()?.State == UIBase.EState.Opened, 5));
        return Manager.GetOpenedUI<T>()!;
    }

    [Fact]
    public void Showing_the_options_changes_none_and_each_control_sets_its_own()
    {
        // Values that a control could overwrite when it is filled while the popup opens.
        // MasterVolume is left alone and must still be 1.
        Options.BGMVolume = 0.25f;
        Options.DoNotNoticeGemUse = true;
        Options.GraphicFrame = 1;
        // The second round opens the popup after it has been closed once, which must not change
        // the options either.
        for (var i = 0; i < 2; i++)
        {
            Open<UINormalSettingPopup>("UINormalSettingPopup").Close();
            Runtime.Run(1, 1 / 60.0);
        }
        Assert.Equal((0.25f, true, 1, 1f), (Options.BGMVolume, Options.DoNotNoticeGemUse, Options.GraphicFrame, Options.MasterVolume));

        // The sliders are told apart by the names of their parents, so these must be unique within
        // the popup.
        var sliders = Open<UINormalSettingPopup>("UINormalSettingPopup")
            .Owner.FindAllBelow<Slider>()
            .ToDictionary(slider => slider.Owner.Parent!.Name);
        sliders["music"].Value = 0.5;
        Assert.Equal((0.5f, 1f), (Options.BGMVolume, Options.SfxVolume));
        Fingers.Tap(sliders["effects"].Owner);
        Runtime.Step(3);
        // A tap lands about the middle of the slider, hence the rounding to 0.5. CachedForBwLog
        // must hold 1, which is what the effects volume was before the tap.
        Assert.Equal((1f, 0.5f), (Options.CachedForBwLog, MathF.Round(Options.SfxVolume, 1)));
        // The quality changes only when the finger lets go of the slider. The lowest quality also sets the lowest frame rate, until a better
        // one is chosen.
        sliders["quality"].Value = 0;
        Assert.Equal((2, 1), (Options.GraphicQuality, Options.GraphicFrame));
        sliders["quality"].Released.Raise(0);
        Assert.Equal((0, 0, 0d), (Options.GraphicQuality, Options.GraphicFrame, sliders["frames"].Value));
        // The frame rate was 1 before the lowest quality pushed it to 0, and it must return to 1,
        // both in the options and on the slider.
        sliders["quality"].Released.Raise(2);
        Assert.Equal((2, 1, 1d), (Options.GraphicQuality, Options.GraphicFrame, sliders["frames"].Value));
        Assert.Equal("", Errors());
    }

    [Fact]
    public void A_language_that_the_server_has_not_agreed_to_is_not_kept()
    {
        var popup = Open<UILanguageSettingPopup>("UILanguageSettingPopup");
        var rows = popup.Owner.FindAllBelow<UILanguageSettingPopupItem>();
        // Fixes the order of the rows, on which the tap on rows[1] for ko relies.
        Assert.Equal(["en", "ko"], rows.Select(row => row.DataNode!.Id.ToString()));
        Fingers.Tap(rows[1].Owner);
        Runtime.Step(3);
        Fingers.Tap(popup.Owner.FindAllBelow<UIORVEKButton>().Single(button => button.Owner.Name == "confirm").Owner);
        // The popup closes on confirming even though no agreement has come, so its closing says
        // nothing about the language being kept.
        Assert.True(Runtime.RunUntil(() => !Manager.HasOpened<UILanguageSettingPopup>(), 5));
        Assert.Equal("en", LanguageManager.Instance.GetISOLanguage());
        Assert.False(LanguageManager.Instance.HasLanguageSetting());
    }

    [Fact]
    public void An_account_is_deleted_only_by_the_exact_word()
    {
        var popup = Open<UITryAccountClosePopup>("UITryAccountClosePopup");
        var field = popup.Owner.FindAllBelow<TextField>().Single();
        // Only the exact text enables the button: a capital letter, a missing last letter and an
        // empty field leave it dimmed.
        foreach (
            var (text, state) in (IEnumerable<(string, EUIButtonState)>)
                [
                    ("Farewell", EUIButtonState.Dimmed),
                    ("farewell", EUIButtonState.Normal),
                    ("farewel", EUIButtonState.Dimmed),
                    ("", EUIButtonState.Dimmed),
                ]
        )
        {
            field.Text = text;
            Assert.Equal(state, popup.Button1State);
        }
        // In a language that has no such word, an empty text must not count as the word.
        popup.TargetString = "";
        // The field already holds an empty text from the last case, so the handler is called
        // directly to have it compared with the new word.
        popup.OnInputValueChanged("");
        Assert.Equal(EUIButtonState.Dimmed, popup.Button1State);
    }
}
