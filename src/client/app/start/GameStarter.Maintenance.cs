using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>Counts down to a maintenance that the server has announced, from an hour before it to the last seconds.</summary>
public sealed partial class GameStarter
{
    // Seconds before it, with the toast and what it says of them.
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

    /// <summary>Each message takes the place of the one before.</summary>
    public static void On_SC_MAINTENANCE(SC_MAINTENANCE message)
    {
        Game.Maintenance.Clear();
        var future = (message.maintenances ?? []).FindAll(static time => time > TimeUtil.Now);
        if (future.Count > 0)
            UpdateToast(future.Min());
    }

    /// <summary>Waits for the next notice before that time.</summary>
    public static void UpdateToast(DateTime time) => CountDown(time, 0);

    // A timer may fire a little early: each notice is shown once all the same.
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
                            time.ToString("HH:mm:ss")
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
