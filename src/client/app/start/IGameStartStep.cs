using Engine;
using R3;

namespace Verdanth;

/// One piece of the start-up, named with its settings in a scene's file.
[Inline]
public interface IGameStartStep
{
    /// Answers true when the piece is done. False, an error or no answer at all stop the start.
    Observable<bool> RunStep();
}
