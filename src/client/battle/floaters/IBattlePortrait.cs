namespace Verdanth;

/// <summary>A portrait on the map that shows who fights there.</summary>
public interface IBattlePortrait
{
    /// <summary>The object at which words about the commander's skills appear, such as the name of a buff.</summary>
    SceneObject WordsPlace { get; }

    /// <summary>The part of the screen that the portrait covers, in pixels; null while the portrait is hidden.</summary>
    Area? Cover { get; }
}
