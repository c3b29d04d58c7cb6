using Engine;

namespace Verdanth;

/// <summary>Shows who fights. What his skills change is told beside him.</summary>
public interface IBattlePortrait
{
    SceneObject WordsPlace { get; }

    /// <summary>The second leader's badge is at its left.</summary>
    bool HasBadge { get; }
}
