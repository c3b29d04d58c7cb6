/*
 * Hands the server's schedule and event messages to their managers, and in `Start` connects bag
 * changes and banner taps to the events.
 */
namespace Verdanth.Entries;

/// <summary>The timetable and the events that it starts.</summary>
internal sealed class EventsEntry : GameFeature
{
    protected override void Bind()
    {
        // This message starts events and battle passes from the timetable; the change message
        // below only edits the stored timetables.
        On<SC_INIT_SCHEDULE_DATA>(message => ScheduleManager.Instance.OnSC_INIT_SCHEDULE_DATA(message));
        On<SC_CHANGE_SCHEDULE_DATA>(message => ScheduleManager.Instance.OnSC_CHANGE_SCHEDULE_DATA(message));
        On<SC_STAGE_RANKING_EVENT_START_DATA>(message => EventManager.Instance.SetStageRankingStartData(message));
        On<SC_EVENT_SPAWN_VOZIZID_DATA>(message => EventManager.Instance.OnEventSpawnVozizidData(message));
        On<SC_EVENT_SPAWN_VOZIZID_DEATH>(EventManager.OnEventSpawnVozizidDeath);
        On<SC_INIT_EVENT_ITEM_EXCHANGE_DATA>(message => EventItemExchangeManager.Instance.OnSC_INIT_EVENT_ITEM_EXCHANGE_DATA(message));
    }

    public override void Start()
    {
        // The three subscriptions below end with the life of `EventManager`.
        var until = EventManager.Instance.Life;
        // The bag's contents decide which exchanges are possible.
        InventoryManager.Instance.OnItemChangedObservable.Subscribe(until, static _ => EventItemExchangeManager.RefreshReddot());
        // Receives the same bag changes as the badge refresh above, but picks out the items that
        // events drop.
        InventoryManager.Instance.OnItemChangedObservable.Subscribe(until, EventManager.Instance.ShowFinds);
        BWKelvarManager.Instance.BannerClickedEvent.Listen(
            until,
            static goal =>
            {
                // Banners with another goal are ignored here.
                if (goal == "GoEvent")
                    EventManager.Instance.OpenEventPopup().Forget();
            }
        );
    }
}
