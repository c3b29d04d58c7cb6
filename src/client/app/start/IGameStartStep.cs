using Engine;
using R3;

namespace Verdanth;

/// <summary>One piece of the start-up, named with its settings in a scene's file.</summary>
[Inline]
public interface IGameStartStep
{
    /// <summary>Answers true when the piece is done. False, an error or no answer at all stop the start.</summary>
    Observable<bool> RunStep();
}
