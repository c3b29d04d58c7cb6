namespace Realm;

/// <summary>How far a player has come in the story.</summary>
[Kept]
public sealed class Story
{
    /// <summary>A chapter's template id; -1 before the first has been rewarded.</summary>
    public int LastRewardedChapter = -1;

    /// <summary>The template ids of the missions that have been claimed.</summary>
    public readonly HashSet<int> Claimed = [];
}
