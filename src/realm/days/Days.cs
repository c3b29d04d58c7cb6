namespace Realm;

/// <summary>The daily reset at 00:00 UTC. The realm looks before each piece of its work, so no rule ever runs in yesterday's state.</summary>
internal sealed class Days(RealmHost realm)
{
    private static readonly TimeSpan Pace = TimeSpan.FromSeconds(1);

    private Calendar Calendar => realm.Part<Calendar>();

    public void Begin()
    {
        realm.Skip(TimeSpan.FromSeconds(Calendar.SecondsAhead));
        if (Calendar.Founded == default)
            Calendar.Founded = Calendar.Today = realm.Now.UtcDateTime.Date;
        // Midnight also comes while nothing else happens.
        realm.Every(Pace, CatchUp);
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
