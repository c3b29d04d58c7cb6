namespace Verdanth;

/// <summary>The running pass. So far it holds only what its missions need to know.</summary>
public sealed class BattlePassManager : VanillaSingleton<BattlePassManager>
{
    /// <summary>Null while no pass runs.</summary>
    public DataCenter.BattlePass.MissionGroupNode? MissionGroup { get; set; }

    /// <summary>Counts from 1.</summary>
    public int CurrentBattlePassDay { get; set; } = 1;

    public void InitializeSchedule(List<NetworkMessage.ScheduleData> schedules) { }
}
