namespace Verdanth;

/// <summary>The timetables of the live events. So far there is none.</summary>
public sealed class ScheduleManager : VanillaSingleton<ScheduleManager>
{
    /// <summary>The server whose timetable holds that schedule; the player's own when none does.</summary>
    public int GetServerId(int scheduleTId) => MyCharacterContextManager.Instance.ServerOriginId;
}
