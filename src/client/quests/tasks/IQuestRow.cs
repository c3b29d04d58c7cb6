namespace Verdanth;

/// <summary>A row that shows a quest with its rewards.</summary>
public interface IQuestRow
{
    /// <summary>The rewards fly to their places in the HUD.</summary>
    void PlayRewardTrail();
}
