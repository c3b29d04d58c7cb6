namespace Realm;

/// <summary>How far a player has come in the forced tutorial, and which guides the player has seen.</summary>
[Kept(typeof(TutorialFeature))]
public sealed class Lessons
{
    /// <summary>The template id of the step of the forced tutorial that comes next; 0 when it is over.</summary>
    public int CurrentTemplateId;
    public int LastClearTemplateId;
    public readonly List<int> SeenGuides = [];
}
