namespace Verdanth;

/// <summary>A row that shows a quest with its rewards.</summary>
public interface IQuestRow
{
    /// <summary>Lets the rewards fly to their counters on the main screen.</summary>
    void PlayRewardTrail();
}
