using System.Globalization;
using R3;

namespace Verdanth;

/// <summary>The options that the player has chosen on this device. Each change is saved at once.</summary>
public static partial class Options
{
    public enum EOptionLevelType
    {
        Lower,
        Middle,
        Upper,
    }

    private static Shown Current => Runtime.Part<Shown>();

    /// <summary>A volume from before its slider was moved, for the report of the change.</summary>
    public static float CachedForBwLog { get; set; }

    /// <summary>True when the first start has chosen a graphics quality for this device.</summary>
    public static bool AutoSettingComplete
    {
        get => OrvekPlayerPrefs.GetBoolGlobal("AutoSettingComplete");
        set => OrvekPlayerPrefs.SetBoolGlobal("AutoSettingComplete", value);
    }

    public static int GraphicQuality
    {
        get => Current.GraphicQuality.Value;
        set
        {
            SendBwLog(true, "GraphicQuality", LevelName(GraphicQuality), LevelName(value));
            OrvekPlayerPrefs.SetIntGlobal("GraphicQuality", value);
            Current.GraphicQuality.Value = value;
        }
    }

    public static int GraphicFrame
    {
        get => OrvekPlayerPrefs.GetIntGlobal("GraphicFrame", (int)EOptionLevelType.Upper);
        set
        {
            SendBwLog(true, "GraphicFrame", LevelName(GraphicFrame), LevelName(value));
            OrvekPlayerPrefs.SetIntGlobal("GraphicFrame", value);
            OptionsResource.Instance.SetFrameRate();
        }
    }

    /// <summary>The `GraphicFrame` from before the lowest quality lowered it.</summary>
    public static int GraphicFrameBefore
    {
        get => OrvekPlayerPrefs.GetIntGlobal("GraphicFrameBefore", GraphicFrame);
        set => OrvekPlayerPrefs.SetIntGlobal("GraphicFrameBefore", value);
    }

    public static bool MuteSound
    {
        get => OrvekPlayerPrefs.GetBoolGlobal("SoundMute");
        set
        {
            SendBwLog(true, "MuteSound", MuteSound.ToString(), value.ToString());
            OrvekPlayerPrefs.SetBoolGlobal("SoundMute", value);
        }
    }

    /// <summary>
    /// The volume of all sounds. Volumes are slider values from 0 to 1, which `OptionsResource.GetVolumeValue` turns into decibels.
    /// </summary>
    public static float MasterVolume
    {
        get => OrvekPlayerPrefs.GetFloatGlobal("MasterVolume", 1);
        set => OrvekPlayerPrefs.SetFloatGlobal("MasterVolume", value);
    }

    public static float BGMVolume
    {
        get => OrvekPlayerPrefs.GetFloatGlobal("BGMVolume", 1);
        set => OrvekPlayerPrefs.SetFloatGlobal("BGMVolume", value);
    }

    public static float SfxVolume
    {
        get => OrvekPlayerPrefs.GetFloatGlobal("SFXVolume", 1);
        set => OrvekPlayerPrefs.SetFloatGlobal("SFXVolume", value);
    }

    public static float VoiceVolume
    {
        get => OrvekPlayerPrefs.GetFloatGlobal("VoiceVolume", 1);
        set => OrvekPlayerPrefs.SetFloatGlobal("VoiceVolume", value);
    }

    /// <summary>True when gems are spent without asking the player.</summary>
    public static bool DoNotNoticeGemUse
    {
        get => OrvekPlayerPrefs.GetBoolGlobal("DoNotNoticeGemUse");
        set
        {
            SendBwLog(true, "NoticeChaosGemUse", DoNotNoticeGemUse.ToString(), value.ToString());
            OrvekPlayerPrefs.SetBoolGlobal("DoNotNoticeGemUse", value);
        }
    }

    public static bool DoNotNoticeAllianceStorePurchageCheck
    {
        get => OrvekPlayerPrefs.GetBoolGlobal("DoNotNoticeAllianceStorePurchageCheck");
        set => OrvekPlayerPrefs.SetBoolGlobal("DoNotNoticeAllianceStorePurchageCheck", value);
    }

    public static bool DoNotNoticeAllianceStoreAddGoodsCheck
    {
        get => OrvekPlayerPrefs.GetBoolGlobal("DoNotNoticeAllianceStoreAddGoodsCheck");
        set => OrvekPlayerPrefs.SetBoolGlobal("DoNotNoticeAllianceStoreAddGoodsCheck", value);
    }

    /// <summary>Whether the main screen has a switch for simplified graphics. Not saved.</summary>
    public static bool IsShowSimplificationUI
    {
        get => Current.IsShowSimplificationUI.Value;
        set => Current.IsShowSimplificationUI.Value = value;
    }

    /// <summary>
    /// Whether troops and effects are drawn in a simpler way. The game turns this on when it is too slow, and the player can switch it. Not
    /// saved.
    /// </summary>
    public static bool Simplification
    {
        get => Current.Simplification.Value;
        set
        {
            if (GameStarter.IsInGame && BWKelvarManager.Instance.LoginType != 0)
                SendBwLog(true, "GraphicSimplification", Simplification.ToString(), value.ToString());
            if (value && !Simplification)
                Current.SimplifiedAt = GameClock.RealTime;
            Current.Simplification.Value = value;
            if (value)
                IsShowSimplificationUI = true;
        }
    }

    /// <summary>The `GameClock.RealTime` at which the simplified graphics were last turned on.</summary>
    public static double SimplifiedAt => Current.SimplifiedAt;

    /// <summary>Returns the quality's name, by which the settings list the ground's textures.</summary>
    public static string GetGraphicQuality(int quality) => quality == (int)EOptionLevelType.Lower ? "_LOW_QUALITY" : "_HIGH_QUALITY";

    /// <summary>Calls `action` with the graphics quality at once, and after each change.</summary>
    public static IDisposable SubscribeGraphicQuality(Action<int> action) => Current.GraphicQuality.Subscribe(action);

    /// <summary>Calls `action` with `IsShowSimplificationUI` at once, and after each change.</summary>
    public static IDisposable SubscribeSimplificationUIActivator(Action<bool> action) => Current.IsShowSimplificationUI.Subscribe(action);

    /// <summary>Calls `action` with `Simplification` at once, and after each change.</summary>
    public static IDisposable SubscribeSimplification(Action<bool> action) => Current.Simplification.Subscribe(action);

    private static string LevelName(int level) =>
        Enum.IsDefined((EOptionLevelType)level) ? ((EOptionLevelType)level).ToString() : level.ToString(CultureInfo.InvariantCulture);

    private sealed class Shown : RuntimePart
    {
        public readonly ReactiveProperty<int> GraphicQuality = new(
            OrvekPlayerPrefs.GetIntGlobal("GraphicQuality", (int)EOptionLevelType.Upper)
        );
        public readonly ReactiveProperty<bool> IsShowSimplificationUI = new(false);
        public readonly ReactiveProperty<bool> Simplification = new(false);
        public double SimplifiedAt = double.NegativeInfinity;
    }
}
