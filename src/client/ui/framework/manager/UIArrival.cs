using Engine;
using R3;

namespace Verdanth;

/// Interface that is being made. It gives the new object once, or null when there will be none; those who subscribed before see it before it opens, later ones get it at once.
internal sealed class UIArrival : Observable<SceneObject?>
{
    private readonly List<Observer<SceneObject?>> _waiting = [];
    private SceneObject? _created;

    public bool IsOver { get; private set; }

    public void Deliver(SceneObject? created)
    {
        if (IsOver) return;
        (_created, IsOver) = (created, true);
        foreach (var observer in _waiting.ToArray()) Tell(observer);
        _waiting.Clear();
    }

    protected override IDisposable SubscribeCore(Observer<SceneObject?> observer)
    {
        if (IsOver)
        {
            Tell(observer);
            return Disposable.Empty;
        }
        _waiting.Add(observer);
        return Disposable.Create((_waiting, observer), static state => state._waiting.Remove(state.observer));
    }

    private void Tell(Observer<SceneObject?> observer)
    {
        observer.OnNext(_created);
        observer.OnCompleted();
    }
}
