namespace Verdanth;

/// <summary>How a quest stands.</summary>
public enum EQuestState
{
    None,
    Progress,

    /// <summary>Its reward can be claimed.</summary>
    Complete,
    Rewarded,
}
