/*
 * Builds a table of temple levels and durations when the window initializes. Its rows are the
 * temple levels that name a buff, and each duration comes from that buff's own row, turned from
 * seconds into minutes. The player's level is highlighted, and a closing text names the lowest
 * level listed.
 */
using DataCenter;

namespace Verdanth;

/// <summary>How long an attacker's war frenzy lasts, by the temple's level.</summary>
public sealed class UIWarFrenzyGuidePopup : UIPopupBase
{
    private const int SecondsPerMinute = 60;

    [Required]
    private UIStringListWidget _detailStatHeader;

    [Required]
    private UIBaseItemList _detailStatList;
    private Label? _txtmMore;

    /// <summary>Lets the button open this window.</summary>
    public static void OpenWith(UIORVEKButton button, Lifetime until) =>
        button.OnClick.Listen(until, static () => UIManager.Instance.OpenPopupAsync("UIWarFrenzyGuidePopup"));

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        var levels = DataContext.Tables.BuildingTemple.DataList.Where(static row => !string.IsNullOrEmpty(row.BuffId)).ToArray();
        _detailStatHeader.SetData(
            [StringTable.GetUIString("WarFrenzyLvTap") ?? "", StringTable.GetUIString("WarFrenzyDurationTap") ?? ""],
            false
        );
        // Null without city data; it then equals no row's level, so nothing is highlighted.
        var own = MyCharacterContextManager.Instance.MyCityData?.TempleLevel;
        // A buff id without a row in the buff table gives a duration of 0 instead of failing.
        _detailStatList.AddOrUpdateItems<UIStringListWidget>(
            levels.Length,
            (i, row) =>
                row.SetData(
                    [
                        levels[i].Level.ToString(),
                        StringUtil.FormatUI(
                            "WarFrenzyTime",
                            (DataContext.Tables.BuffInfo.GetDataNode(levels[i].BuffId!)?.ApplyTypeValue ?? 0) / SecondsPerMinute
                        ),
                    ],
                    highlight: levels[i].Level == own
                )
        );
        // The length is checked first because `Min` throws on an empty array.
        _txtmMore.SetTextSafe(levels.Length == 0 ? "" : StringUtil.FormatUI("WarFrenzyExplain", levels.Min(static row => row.Level)));
    }
}
