namespace Verdanth;

/// <summary>The badge that shows while today's stamp is missing.</summary>
public sealed record HasHudWeekAttendanceReddot : ReddotHandler
{
    public override int Internal_Evaluate()
    {
        var book = AttendanceManager.Instance;
        return book.IsOpen() && !book.IsFinished() && !AttendanceManager.HasCheckedAttendanceToday() ? 1 : 0;
    }
}
