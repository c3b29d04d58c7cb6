namespace Realm;

/// <summary>Finds the time at which the world goes on when the realm starts, and begins a new day at each 00:00 UTC.</summary>
internal sealed class Days(RealmHost realm)
{
    // The longest time between two runs of the realm that is believed. When the machine's clock shows more, it is wrong now, or was at the
    // last run. A world that was open less often than the first one catches up with only this much time.
    private static readonly TimeSpan LongestAbsence = TimeSpan.FromDays(400);

    private static readonly TimeSpan Day = TimeSpan.FromDays(1);

    private Calendar Calendar => realm.Part<Calendar>();
    private DateTime MachineNow => realm.Options.Clock.GetUtcNow().UtcDateTime;

    public void Begin()
    {
        if (realm == realm.FirstWorld)
            realm.SetPresent(FindPresent());
        var present = realm.Now.UtcDateTime;
        if (Calendar.Latest != default)
            realm.GoBackTo(Calendar.Latest > present - LongestAbsence ? Calendar.Latest : present - LongestAbsence);
        if (Calendar.Founded == default)
            Calendar.Founded = Calendar.Today = present.Date;
        AwaitMidnight();
    }

    // Returns the time at which the world goes on: the machine's plus `SecondsAhead`, unless the world was last saved after that or more
    // than `LongestAbsence` before it. Then the machine's clock is wrong, now or at an earlier run. Nobody can tell which, so the world
    // keeps its own date, but takes the machine's time of day.
    private DateTime FindPresent()
    {
        var now = MachineNow;
        var usual = now.AddSeconds(Calendar.SecondsAhead);
        var latest = Calendar.Latest;
        if (latest == default || IsAbsence(latest, usual))
            return usual;
        var lead = latest - usual;
        // A world that is only hours ahead waits for the machine's time, and so gives its lead back.
        if (lead > TimeSpan.Zero && lead < Day)
            return latest;
        // A clock that was only set back by some hours still tells how many days the world's date is off.
        var since = now - Calendar.LatestOfMachine;
        var isCounted = since > -Day && since <= LongestAbsence;
        if (isCounted)
            lead += since;
        var present = usual.AddDays(Math.Round(lead.TotalDays));
        if (present >= latest)
            return present;
        return isCounted ? latest : present.AddDays(1);
    }

    private static bool IsAbsence(DateTime from, DateTime to) => from <= to && to - from <= LongestAbsence;

    private void AwaitMidnight() => realm.After(Calendar.Today.AddDays(1) - realm.Now.UtcDateTime, Turn);

    private void Turn()
    {
        Calendar.Today = realm.Now.UtcDateTime.Date;
        AwaitMidnight();
        foreach (var feature in realm.Features)
            realm.Guard($"The new day of {feature.GetType().Name}", feature.NewDay);
        foreach (var player in realm.Players)
        foreach (var feature in realm.Features)
            realm.Guard($"The new day of {feature.GetType().Name}", () => feature.NewDay(player));
    }
}
