namespace Realm;

/// <summary>How long a player has been in the game today, and what was claimed for it.</summary>
[Kept]
public sealed class PlayTime
{
    public long Milliseconds;
    public DailyLoginTimeReward Claims = new();
}
