namespace Verdanth;

/// <summary>Today's stamp is still to be had.</summary>
public sealed record HasHudWeekAttendanceReddot : ReddotHandler
{
    public override int Internal_Evaluate()
    {
        var book = AttendanceManager.Instance;
        return book.IsOpen() && !book.IsFinished() && !AttendanceManager.HasCheckedAttendanceToday() ? 1 : 0;
    }
}
