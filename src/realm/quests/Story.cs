namespace Realm;

/// <summary>How far a player has come in the story's chapters.</summary>
[Kept]
public sealed class Story
{
    /// <summary>The template id of the last chapter whose reward was claimed; -1 for none.</summary>
    public int LastRewardedChapter = -1;

    /// <summary>The template ids of the missions that have been claimed.</summary>
    public readonly HashSet<int> Claimed = [];
}
