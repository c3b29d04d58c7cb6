using R3;

namespace Engine;

/// <summary>
/// A group of disposables that end together, and a cancellation token that ends with them. After `Clear` the group can be used again, after
/// `Dispose` it cannot.
/// </summary>
public sealed class Lifetime : IDisposable
{
    private readonly List<IDisposable> _entries = [];
    private CancellationTokenSource? _source;

    public Lifetime() { }

    internal Lifetime(bool over) => IsOver = over;

    /// <summary>True after `Dispose`: whatever is added from then on is disposed at once.</summary>
    public bool IsOver { get; private set; }

    /// <summary>
    /// Counts the calls of `Clear`. Code that awaits something can compare it before and after, to see whether a pooled view shows
    /// something else by now.
    /// </summary>
    public int Number { get; private set; }

    public int Count => _entries.Count;

    public CancellationToken Token
    {
        get
        {
            if (IsOver)
                return new CancellationToken(true);
            return (_source ??= new CancellationTokenSource()).Token;
        }
    }

    public T Add<T>(T entry)
        where T : IDisposable
    {
        if (IsOver)
            entry.Dispose();
        else
            _entries.Add(entry);
        return entry;
    }

    /// <summary>Runs the action when the lifetime ends or is cleared.</summary>
    public IDisposable OnEnd(Action action) => Add(Disposable.Create(action));

    /// <summary>Removes an entry without disposing it, because it has ended by itself.</summary>
    public void Remove(IDisposable entry)
    {
        // As a rule, the entries added last are removed first.
        for (var i = _entries.Count - 1; i >= 0; i--)
        {
            if (!ReferenceEquals(_entries[i], entry))
                continue;
            _entries.RemoveAt(i);
            return;
        }
    }

    /// <summary>Starts work that is cancelled when the lifetime ends or is cleared, or the result is disposed.</summary>
    public Running Run(Func<CancellationToken, Task> work)
    {
        var running = new Running(this);
        Add(running);
        running.Start(work);
        return running;
    }

    public void Clear()
    {
        Number++;
        var source = _source;
        _source = null;
        if (source is not null)
        {
            try
            {
                source.Cancel();
            }
            catch (AggregateException e)
            {
                Log.Exception(e);
            }
            source.Dispose();
        }
        while (_entries.Count > 0)
        {
            var entry = _entries[^1];
            _entries.RemoveAt(_entries.Count - 1);
            try
            {
                entry.Dispose();
            }
            catch (Exception e)
            {
                Log.Exception(e);
            }
        }
    }

    public void Dispose()
    {
        if (IsOver)
            return;
        IsOver = true;
        Clear();
    }
}

public static class LifetimeExtensions
{
    /// <summary>Disposes `entry` when the lifetime ends. Returns `entry`.</summary>
    public static T EndWith<T>(this T entry, Lifetime lifetime)
        where T : IDisposable => lifetime.Add(entry);

    /// <summary>Subscribes until the lifetime ends or the sequence completes.</summary>
    public static IDisposable Subscribe<T>(this Observable<T> source, Lifetime until, Action<T> onNext)
    {
        var entry = new SingleAssignmentDisposable();
        until.Add(entry);
        entry.Disposable = source.Subscribe(
            (onNext, until, entry),
            static (value, state) => state.onNext(value),
            static (error, _) => Log.Exception(error),
            static (_, state) => state.until.Remove(state.entry)
        );
        return entry;
    }
}
