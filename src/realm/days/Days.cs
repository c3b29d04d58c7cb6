namespace Realm;

/// <summary>Where the world's time goes on when the realm starts, and the daily reset at 00:00 UTC.</summary>
internal sealed class Days(RealmHost realm)
{
    // A longer one comes from a machine's clock that is wrong. In a world that nobody has entered for longer, what was due before is done at the
    // beginning of this time.
    private static readonly TimeSpan LongestAbsence = TimeSpan.FromDays(400);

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

    // Where the machine's clock is wrong, the world goes on from where it was: nothing in it has yet to begin, and nothing ends. The time between
    // two runs passes all the same, until the machine's own time is near again.
    private DateTime FindPresent()
    {
        var now = MachineNow;
        var usual = now.AddSeconds(Calendar.SecondsAhead);
        if (Calendar.Latest == default || IsAbsence(Calendar.Latest, usual))
            return usual;
        var isCounted = Calendar.LatestOfMachine != default && IsAbsence(Calendar.LatestOfMachine, now);
        return isCounted ? Calendar.Latest + (now - Calendar.LatestOfMachine) : Calendar.Latest;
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
