using System.Runtime.CompilerServices;

namespace Engine;

/// <summary>Something that waits for the end of a load.</summary>
internal interface IAssetWait
{
    void End();

    /// <summary>Cancels the code that awaits the asset; false when none does.</summary>
    bool CancelAwaited();
}

/// <summary>
/// One reference to an asset. Awaiting it gives the asset, or null after a failure. `EndWith(Use)` disposes it together with the object
/// that uses it.
/// </summary>
public sealed class Asset<T> : IAssetWait, IDisposable
    where T : class
{
    private readonly AssetStore _store;
    private AssetEntry? _entry;
    private Completion<T?>? _completion;
    private Action<T?>? _whenOver;
    private CancellationTokenRegistration _cancelling;
    private bool _cancelled;

    internal Asset(AssetStore store, string address, CancellationToken token, bool atOnce, bool showsSoon = true)
    {
        FrameLoop.CheckThread();
        _store = store;
        Address = address;
        if (address.Length > 0)
            _entry = store.Request(typeof(T), address, atOnce);
        if (atOnce)
        {
            if (_entry is not null)
            {
                store.Force(_entry);
                if (showsSoon)
                    store.ExpectPictures(_entry);
            }
            IsOver = true;
            return;
        }
        if (token.CanBeCanceled)
            _cancelling = token.UnsafeRegister(static (asset, token) => ((Asset<T>)asset!).Cancel(token), this);
        if (_entry is null)
            Runtime.Current.Loop.Context.Post(static asset => ((IAssetWait)asset!).End(), this);
        else
            store.WhenOver(_entry, this, showsSoon);
    }

    public string Address { get; }

    /// <summary>True when the load has ended, successfully or not. Stays false if the wait for it was cancelled.</summary>
    public bool IsOver { get; private set; }

    /// <summary>Null until `IsOver`, after a failure, and once this reference is disposed.</summary>
    public T? Value => IsOver ? _entry?.Value as T : null;

    public Task<T?> Task => IsOver ? System.Threading.Tasks.Task.FromResult(Value) : (_completion ??= NewCompletion()).Task;

    public TaskAwaiter<T?> GetAwaiter() => Task.GetAwaiter();

    internal void WhenOver(Action<T?> done) => _whenOver += done;

    private Completion<T?> NewCompletion()
    {
        var completion = new Completion<T?>();
        if (_cancelled)
            completion.Cancel();
        return completion;
    }

    void IAssetWait.End()
    {
        if (IsOver || _cancelled)
            return;
        IsOver = true;
        _cancelling.Dispose();
        _completion?.Complete(Value);
        try
        {
            _whenOver?.Invoke(Value);
        }
        catch (Exception e)
        {
            Log.Exception(e, Address);
        }
    }

    bool IAssetWait.CancelAwaited()
    {
        if (_completion is null || _cancelled)
            return false;
        Cancel(default);
        return true;
    }

    private void Cancel(CancellationToken token)
    {
        if (IsOver)
            return;
        _cancelled = true;
        _completion?.Cancel(token);
    }

    /// <summary>Gives this reference back. After the last one, the asset is freed at the end of the frame.</summary>
    public void Dispose()
    {
        _cancelling.Dispose();
        Cancel(default);
        if (_entry is not null)
            _store.Release(_entry);
        _entry = null;
    }
}

/// <summary>References to all assets that bear a label.</summary>
public sealed class AssetGroup<T> : IDisposable
    where T : class
{
    internal AssetGroup(IReadOnlyList<Asset<T>> assets, Action<Asset<T>>? each)
    {
        All = assets;
        Task = Wait(each);
    }

    public IReadOnlyList<Asset<T>> All { get; }

    /// <summary>
    /// Completes when all assets have loaded or failed, or when the wait for one is cancelled. Only without any assets does that happen
    /// inside the call that asked for them.
    /// </summary>
    public Task Task { get; }

    public TaskAwaiter GetAwaiter() => Task.GetAwaiter();

    private async Task Wait(Action<Asset<T>>? each)
    {
        foreach (var asset in All)
        {
            try
            {
                await asset;
                each?.Invoke(asset);
            }
            catch (OperationCanceledException)
            {
                return;
            }
            catch (Exception e)
            {
                Log.Exception(e, asset.Address);
            }
        }
    }

    public void Dispose()
    {
        foreach (var asset in All)
            asset.Dispose();
    }
}
