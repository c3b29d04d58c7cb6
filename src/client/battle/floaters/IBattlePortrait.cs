using Engine;

namespace Verdanth;

/// <summary>Shows who fights.</summary>
public interface IBattlePortrait
{
    /// <summary>What his skills change is told there.</summary>
    SceneObject WordsPlace { get; }

    /// <summary>Of the screen, in pixels; null while it is not seen.</summary>
    Area? Cover { get; }
}
