using Engine;

namespace Verdanth;

/// <summary>Shows who fights. What his skills change is told beside him.</summary>
public interface IBattlePortrait
{
    SceneObject WordsPlace { get; }
}
