namespace Realm;

/// <summary>A quest that a player has been given.</summary>
public sealed class QuestState
{
    public int TemplateId;

    /// <summary>The attainment that the quest counts; empty for a quest from an older version, which didn't save it.</summary>
    public string AttainmentId = "";

    /// <summary>The total of the attainment when the quest began. Only what is above it counts.</summary>
    public long Start;

    /// <summary>
    /// Whether the player has been told that the quest is done because nothing was left that would count. It then stays done, even when
    /// there is more to do later.
    /// </summary>
    public bool IsUsedUp;
    public bool IsClaimed;
}
