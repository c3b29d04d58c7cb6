using Engine;
using R3;

namespace Verdanth;

/// <summary>
/// Interface that is being made. It gives the new object once, or null when there will be none; those who subscribed before see it before
/// it opens, later ones get it at once.
/// </summary>
internal sealed class UIArrival(Action<SceneObject?>? arrived = null) : Observable<SceneObject?>
{
    private readonly List<Observer<SceneObject?>> _waiting = [];
    private SceneObject? _created;
    private bool _isOver;

    /// <summary>
    /// Prepares what has just been made, hands it over and opens it. Whatever happens, everybody who waits hears of the end, once.
    /// </summary>
    public void Open(UIBase ui, Action<UIBase>? onBeforeInitialize, bool active)
    {
        if (onBeforeInitialize is not null)
            ui.Guard(() => onBeforeInitialize(ui));
        ui.InitializeAsync()
            .Subscribe(
                static _ => { },
                _ =>
                {
                    Deliver(IsWanted() ? ui.Owner : null);
                    if (!IsWanted())
                        return;
                    if (active)
                        ui.Owner.Active = true;
                    ui.Open();
                }
            );

        // It may have been closed before it was there.
        bool IsWanted() => !ui.IsDead && !ui.IsClosingOrClosed && !GameStarter.GameWillExit;
    }

    public void Deliver(SceneObject? created)
    {
        if (_isOver)
            return;
        (_created, _isOver) = (created, true);
        try
        {
            arrived?.Invoke(created);
        }
        catch (Exception e)
        {
            Log.Exception(e, created?.Path);
        }
        foreach (var observer in _waiting.ToArray())
            Tell(observer);
        _waiting.Clear();
    }

    protected override IDisposable SubscribeCore(Observer<SceneObject?> observer)
    {
        if (_isOver)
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
