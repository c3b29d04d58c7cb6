/*
 * Registers the owner's destruction for the game's end on the first frame, and withdraws it when
 * the object is destroyed.
 */
using R3;

namespace Verdanth;

/// <summary>Destroys its object when the current game ends.</summary>
public sealed class SceneObjectDestroyWhenExit : Component
{
    private IDisposable? _disposable;

    protected override void OnFirstFrame() => _disposable = GameStarter.DisposablesOnGameExit.OnEnd(Owner.Destroy);

    protected override void OnDestroyed()
    {
        // Null if the object never had a first frame.
        if (_disposable is not null)
            GameStarter.DisposablesOnGameExit.Remove(_disposable);
    }
}
