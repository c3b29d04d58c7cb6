/*
 * Keeps the closing time in `_begin`: `Announce` sets it, tells the players and schedules the
 * close, and `Login` repeats the notice to later arrivals.
 */
namespace Realm;

/// <summary>Maintenance: tells all players when the servers will close, and closes them then.</summary>
public sealed class MaintenanceFeature : Feature
{
    private DateTime? _begin;

    protected override void Begin()
    {
        if (Realm.Options.Maintenance is { } left)
            Announce(left);
    }

    public override void Login(Player player)
    {
        if (_begin is not null)
            player.Send(Notice());
    }

    public void Announce(TimeSpan left) =>
        Realm.Post(() =>
        {
            // Set before the broadcast because `Notice` reads it: 10 minutes announced at 12:00
            // UTC give 12:10.
            _begin = (Realm.Now + left).UtcDateTime;
            Realm.Broadcast(Notice());
            Realm.After(left, Realm.Close);
        });

    private SC_MAINTENANCE Notice() => new() { maintenances = _begin is { } begin ? [begin] : [] };
}
