namespace Verdanth;

/// <summary>The state of a quest.</summary>
public enum EQuestState
{
    None,
    Progress,

    /// <summary>The goal is reached, and the reward can be claimed.</summary>
    Complete,
    Rewarded,
}
