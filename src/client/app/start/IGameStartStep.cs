using Engine;

namespace Verdanth;

/// <summary>One piece of the start-up, named with its settings in a scene's file.</summary>
[Inline]
public interface IGameStartStep
{
    /// <summary>True when the piece is done. False and an error stop the start.</summary>
    Task<bool> RunStep();
}
