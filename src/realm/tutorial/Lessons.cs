namespace Realm;

/// <summary>What a player has been shown.</summary>
[Kept(typeof(TutorialFeature))]
public sealed class Lessons
{
    /// <summary>The template of the forced tutorial that is to be played; 0 when there is none.</summary>
    public int CurrentTemplateId;
    public int LastClearTemplateId;
    public readonly List<int> SeenGuides = [];
}
