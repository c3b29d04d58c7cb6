namespace Verdanth.Entries;

/// <summary>The attendance book, which gives a reward on each of the first days on which the player comes into the game.</summary>
internal sealed class AttendanceEntry : GameFeature
{
    protected override void Bind() =>
        On<SC_WEEK_ATTENDANCE_BOOK_REWARD>(message => AttendanceManager.Instance.OnSC_WEEK_ATTENDANCE_BOOK_REWARD(message));

    public override void Entered() => AttendanceManager.Instance.EndLogin();
}
