using Engine;
using R3;

namespace Verdanth;

/// <summary>Its object does not outlive the current game.</summary>
public sealed class SceneObjectDestroyWhenExit : Component
{
    private IDisposable? _disposable;

    protected override void OnFirstFrame() => _disposable = GameStarter.DisposablesOnGameExit.OnEnd(Owner.Destroy);

    protected override void OnDestroyed()
    {
        if (_disposable is not null)
            GameStarter.DisposablesOnGameExit.Remove(_disposable);
    }
}
