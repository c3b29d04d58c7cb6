namespace Realm;

/// <summary>The daily reset at 00:00 UTC. The realm looks before each piece of its work, so no rule ever runs in yesterday's state.</summary>
internal sealed class Days(RealmHost realm)
{
    private static readonly TimeSpan Pace = TimeSpan.FromSeconds(1);

    // After so long without a beat the machine has slept.
    private static readonly TimeSpan Sleep = TimeSpan.FromSeconds(10);

    // Each is a little work for the disk.
    private static readonly TimeSpan NotePace = TimeSpan.FromMinutes(1);

    private static readonly TimeSpan LongLead = TimeSpan.FromDays(1);

    private DateTimeOffset _lastBeat;

    private Calendar Calendar => realm.Part<Calendar>();

    public void Begin()
    {
        realm.Skip(TimeSpan.FromSeconds(Calendar.SecondsAhead));
        GoOnFromLatest();
        if (Calendar.Founded == default)
            Calendar.Founded = Calendar.Today = realm.Now.UtcDateTime.Date;
        // Midnight also comes while nothing else happens.
        _lastBeat = realm.Now;
        realm.Every(Pace, Beat);
    }

    // Where the machine's time was set back, the world goes on from what its players have seen: nothing in it has yet to begin. A long lead stays
    // for all later runs, which would else find that no time has passed between them.
    private void GoOnFromLatest()
    {
        var lead = Calendar.Latest - realm.Now.UtcDateTime;
        if (lead > LongLead)
            realm.SkipForGood(lead);
        else if (lead > TimeSpan.Zero)
            realm.Skip(lead);
        Calendar.Latest = realm.Now.UtcDateTime;
    }

    private void Beat()
    {
        // The machine's timers have slept too: what was due meanwhile follows at once.
        if (realm.Now - _lastBeat > Sleep)
            realm.Skip(TimeSpan.Zero);
        _lastBeat = realm.Now;
        if (realm.Now.UtcDateTime >= Calendar.Latest + NotePace)
            Calendar.Latest = realm.Now.UtcDateTime;
        CatchUp();
    }

    public void CatchUp()
    {
        var today = realm.Now.UtcDateTime.Date;
        if (today <= Calendar.Today)
            return;
        Calendar.Today = today;
        foreach (var feature in realm.Features)
            feature.NewDay();
        foreach (var player in realm.Players)
        foreach (var feature in realm.Features)
            feature.NewDay(player);
    }
}
