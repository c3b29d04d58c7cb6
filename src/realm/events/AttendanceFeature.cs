namespace Realm;

/// <summary>
/// Stamps the next day of the attendance book at the client's first request for the book each day, and gives the reward. A missed day
/// delays the next stamp, but once the book's `Period` is over, there are no more stamps.
/// </summary>
internal sealed class AttendanceFeature : Feature
{
    private const int GrownStamps = 3;

    private DataCenter.WeekAttendanceBook.DataNode Book => Realm.Tables.WeekAttendanceBook.DataNode;

    protected override void Begin() => On<CS_WEEK_ATTENDANCE_BOOK_CHECK>((player, _) => Check(player));

    // With the option `Grown`, a new player already has the stamps of some days, today included.
    public override void Grow(Player player)
    {
        var book = player.Part<Attendance>();
        book.Opened = Realm.Now.UtcDateTime.AddDays(1 - GrownStamps);
        book.LastDay = Realm.Now.UtcDateTime.Date;
        book.Stamps = GrownStamps;
    }

    private void Check(Player player)
    {
        if (Realm.Feature<BuildingFeature>().LevelOf(player, EBuildingType.Temple) < Book.TempleLevel)
        {
            player.Send(new SC_WEEK_ATTENDANCE_BOOK_CHECK { result = EResultCS.FailedInvalidWeekAttendanceBook });
            return;
        }
        var now = Realm.Now.UtcDateTime;
        var book = player.Part<Attendance>();
        if (book.Opened == default)
            book.Opened = now;
        var lastId = Book.RewardInfoList.ElementAtOrDefault(book.Stamps - 1)?.TemplateId ?? 0;
        player.Send(new SC_WEEK_ATTENDANCE_BOOK_CHECK { openDate = book.Opened, lastRewardTId = lastId });

        var isDue = book.LastDay < now.Date && now < book.Opened.AddDays(Book.Period);
        if (!isDue || Book.RewardInfoList.ElementAtOrDefault(book.Stamps) is not { } day)
            return;
        book.LastDay = now.Date;
        book.Stamps++;
        Realm.Wallet.Reward(player, day.RewardList);
        player.Send(new SC_WEEK_ATTENDANCE_BOOK_REWARD { rewardTId = day.TemplateId });
    }
}
