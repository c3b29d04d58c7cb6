namespace Realm;

/// <summary>Finds the time at which the world goes on when the realm starts, and begins a new day at each 00:00 UTC.</summary>
internal sealed class Days(RealmHost realm)
{
    // The longest time between two runs of the realm that is believed. If the machine's clock shows more, the clock must be wrong. A world
    // that nobody has entered for longer catches up with only this much time.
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

    // Returns the time at which the world goes on: the machine's plus `SecondsAhead`, unless the world was last saved after that or more
    // than `LongestAbsence` before it. Then the machine's clock must be wrong, now or at the last save, and the world goes on from that
    // save, plus the time since then if the clock gives a believable one.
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
