using DataCenter;

namespace Verdanth;

/// <summary>Counts down to a maintenance that the server has announced, from an hour before it to the last seconds.</summary>
public sealed partial class GameStarter
{
    // For each notice: the seconds left until the maintenance, the toast, and the number in its text.
    private static readonly (int Seconds, string Toast, string Left)[] Notices =
    [
        (3600, "InspectionNotice_Hour", "1"),
        (1800, "InspectionNotice_Min", "30"),
        (600, "InspectionNotice_Min", "10"),
        (300, "InspectionNotice_Min", "5"),
        (60, "InspectionNotice_Soon", "60"),
        (40, "InspectionNotice_Soon", "40"),
        (20, "InspectionNotice_Soon", "20"),
    ];

    /// <summary>Starts the countdown to the next announced maintenance. Each message replaces the one before.</summary>
    public static void On_SC_MAINTENANCE(SC_MAINTENANCE message)
    {
        Game.Maintenance.Clear();
        var future = (message.maintenances ?? []).FindAll(static time => time > TimeUtil.Now);
        if (future.Count > 0)
            UpdateToast(future.Min());
    }

    /// <summary>Starts the countdown to a maintenance that begins at `time`.</summary>
    public static void UpdateToast(DateTime time) => CountDown(time, 0);

    // Waits for the next notice, shows it and goes on with the one after it. `first` keeps a notice from being shown twice when its timer
    // fires a little early.
    private static void CountDown(DateTime time, int first)
    {
        var left = (time - TimeUtil.Now).TotalSeconds;
        var next = Array.FindIndex(Notices, first, notice => left > notice.Seconds);
        if (next < 0)
            return;
        var timer = GameClock.Provider.CreateTimer(
            _ =>
            {
                if (UIToastManager.IsCreated)
                    UIToastManager.Instance.ShowToast(
                        Notices[next].Toast,
                        StringUtil.SafeFormat(
                            StringTable.GetUIToastTextString(Notices[next].Toast),
                            Notices[next].Left,
                            time.ToLocalTime().ToString("HH:mm:ss")
                        )
                    );
                CountDown(time, next + 1);
            },
            null,
            TimeSpan.FromSeconds(left - Notices[next].Seconds),
            Timeout.InfiniteTimeSpan
        );
        Game.Maintenance.Clear();
        Game.Maintenance.Add(timer);
    }
}
