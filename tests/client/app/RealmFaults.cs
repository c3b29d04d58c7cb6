using System.Collections.Concurrent;
using System.Runtime.ExceptionServices;

namespace Verdanth.Tests;

/// <summary>What a realm beside a test threw on its own thread, kept until the test's thread can throw it.</summary>
public sealed class RealmFaults
{
    private readonly ConcurrentQueue<Exception> _faults = [];

    public void Add(Exception fault) => _faults.Enqueue(fault);

    /// <summary>Throws the first one, and forgets all.</summary>
    public void ThrowIfAny()
    {
        if (!_faults.TryDequeue(out var first))
            return;
        _faults.Clear();
        ExceptionDispatchInfo.Throw(first);
    }
}
