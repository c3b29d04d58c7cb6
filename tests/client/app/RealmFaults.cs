using System.Collections.Concurrent;
using System.Runtime.ExceptionServices;

namespace Verdanth.Tests;

/// <summary>Keeps the exceptions of a realm that runs on its own thread beside a test, until the test's thread can throw them.</summary>
public sealed class RealmFaults
{
    private readonly ConcurrentQueue<Exception> _faults = [];

    public void Add(Exception fault) => _faults.Enqueue(fault);

    /// <summary>Throws the first exception, if there is one, and forgets all.</summary>
    public void ThrowIfAny()
    {
        if (!_faults.TryDequeue(out var first))
            return;
        _faults.Clear();
        ExceptionDispatchInfo.Throw(first);
    }
}
