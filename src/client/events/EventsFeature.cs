using NetworkMessage;

namespace Verdanth.Entries;

/// <summary>The timetable and the events that it starts.</summary>
internal sealed class EventsFeature : GameFeature
{
    protected override void Bind()
    {
        On<SC_INIT_SCHEDULE_DATA>(message => ScheduleManager.Instance.OnSC_INIT_SCHEDULE_DATA(message));
        On<SC_CHANGE_SCHEDULE_DATA>(message => ScheduleManager.Instance.OnSC_CHANGE_SCHEDULE_DATA(message));
    }
}
