using R3;

namespace Verdanth;

/// <summary>
/// Loads assets by their address alone, for assets that one class requests and another releases. Requests are counted: the asset is
/// unloaded when `ReleaseForAsset` has been called as often. Where a single owner keeps the asset, `Assets.Load` with `EndWith` is simpler.
/// </summary>
public sealed class AssetStorageManager : VanillaSingleton<AssetStorageManager>
{
    private readonly Dictionary<string, AssetLoadOperation> _loadedAssets = [];

    /// <summary>
    /// Loads an asset and passes it to `callback`, or null if that fails. The call comes at once when the asset is loaded already. Returns
    /// false for an empty address.
    /// </summary>
    public bool RequestForAsset<T>(string? address, Action<T?>? callback)
        where T : class
    {
        if (Request<T>(address) is not { } operation)
        {
            callback?.Invoke(null);
            return false;
        }
        if (operation.IsOver)
            callback?.Invoke(operation.Value as T);
        else if (callback is not null)
            CallBack(operation, callback).Forget();
        return true;
    }

    /// <summary>Loads an asset; null if that fails. The task is cancelled when the game is torn down.</summary>
    public async Task<T?> RequestForAsset<T>(string? address)
        where T : class
    {
        if (Request<T>(address) is not { } operation)
            return null;
        return await operation.Task as T;
    }

    /// <summary>Loads an asset. Disposing the returned token releases the asset.</summary>
    public IDisposable RequestForAssetWithDisposable<T>(string? address, Action<T?>? callback)
        where T : class => RequestForAsset(address, callback) ? ReleaseToken(address) : Disposable.Empty;

    /// <summary>Loads an asset and blocks the frame until it is loaded.</summary>
    public T? RequestForAssetSync<T>(string? address)
        where T : class
    {
        if (Request<T>(address) is not { } operation)
            return null;
        if (operation.IsOver)
            return operation.Value as T;
        using var now = Assets.Get<T>(address);
        return now.Value;
    }

    public void ReleaseForAsset(string? address)
    {
        if (address is not null && _loadedAssets.TryGetValue(address, out var operation))
            Release(address, operation);
    }

    public bool RequestForAsset<T>(AssetRef<T> asset, Action<T?>? callback)
        where T : class => RequestForAsset(asset.Address, callback);

    public Task<T?> RequestForAsset<T>(AssetRef<T> asset)
        where T : class => RequestForAsset<T>(asset.Address);

    public IDisposable RequestForAssetWithDisposable<T>(AssetRef<T> asset, Action<T?>? callback)
        where T : class => RequestForAssetWithDisposable(asset.Address, callback);

    public T? RequestForAssetSync<T>(AssetRef<T> asset)
        where T : class => RequestForAssetSync<T>(asset.Address);

    public void ReleaseForAsset<T>(AssetRef<T> asset)
        where T : class => ReleaseForAsset(asset.Address);

    public override void Restart()
    {
        foreach (var operation in _loadedAssets.Values)
            operation.Dispose();
        _loadedAssets.Clear();
        base.Restart();
    }

    // Counts a request, and loads the asset if it is the first. An asset that has failed to load is tried again. Returns null for an empty
    // address.
    private AssetLoadOperation? Request<T>(string? address)
        where T : class
    {
        if (string.IsNullOrEmpty(address))
            return null;
        if (!_loadedAssets.TryGetValue(address, out var operation))
            _loadedAssets[address] = operation = new AssetLoadOperation();
        if (operation is { IsOver: true, Value: null })
            operation.Take(Assets.Load<T>(address));
        operation.ReferenceCount++;
        return operation;
    }

    private void Release(string address, AssetLoadOperation operation)
    {
        operation.ReferenceCount--;
        if (operation.ReferenceCount > 0)
            return;
        if (_loadedAssets.GetValueOrDefault(address) == operation)
            _loadedAssets.Remove(address);
        operation.Dispose();
    }

    // Returns a token that releases the address's present load, never a later load of the same address.
    private IDisposable ReleaseToken(string? address) =>
        address is not null && _loadedAssets.TryGetValue(address, out var operation)
            ? Disposable.Create(() => Release(address, operation))
            : Disposable.Empty;

    private static async Task CallBack<T>(AssetLoadOperation operation, Action<T?> callback)
        where T : class => callback(await operation.Task as T);

    /// <summary>The load of one address, shared by all requests for it.</summary>
    private sealed class AssetLoadOperation : IDisposable
    {
        private IDisposable? _handle;

        public int ReferenceCount;

        public Task<object?> Task { get; private set; } = System.Threading.Tasks.Task.FromResult<object?>(null);
        public bool IsOver => Task.IsCompleted;
        public object? Value => Task.IsCompletedSuccessfully ? Task.Result : null;

        public void Take<T>(Asset<T> asset)
            where T : class
        {
            _handle?.Dispose();
            _handle = asset;
            Task = Wait(asset);
        }

        public void Dispose() => _handle?.Dispose();

        private static async Task<object?> Wait<T>(Asset<T> asset)
            where T : class => await asset;
    }
}
