namespace Realm;

/// <summary>A quest that a player has been given.</summary>
public sealed class QuestState
{
    public int TemplateId;

    /// <summary>The attainment that it counts; empty where it was not kept yet.</summary>
    public string AttainmentId = "";

    /// <summary>The total of its attainment when it began: only what came later counts.</summary>
    public long Start;
    public bool IsClaimed;
}
