using Engine;
using R3;

namespace Verdanth;

/// <summary>
/// Assets that are asked for in one place and given back in another, by address alone. Each request counts as one, and the last
/// `ReleaseForAsset` lets the asset go. Where one owner keeps the asset, `Assets.Load` with `EndWith` is simpler.
/// </summary>
public sealed class AssetStorageManager : VanillaSingleton<AssetStorageManager>
{
    private readonly Dictionary<string, AssetLoadOperation> _loadedAssets = [];

    /// <summary>Calls back with null after a failure; inside this call when the asset is there. False for an empty address.</summary>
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

    /// <summary>Ends cancelled when the game is torn down first.</summary>
    public async Task<T?> RequestForAsset<T>(string? address)
        where T : class
    {
        if (Request<T>(address) is not { } operation)
            return null;
        return await operation.Task as T;
    }

    /// <summary>Dispose the token to give the asset back.</summary>
    public IDisposable RequestForAssetWithDisposable<T>(string? address, Action<T?>? callback)
        where T : class => RequestForAsset(address, callback) ? ReleaseToken(address) : Disposable.Empty;

    /// <summary>Holds the frame up until the asset is there.</summary>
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

    // Null for an empty address. What has failed is tried anew.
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

    // Belongs to the load at hand, even when the address has been let go and asked for again.
    private IDisposable ReleaseToken(string? address) =>
        address is not null && _loadedAssets.TryGetValue(address, out var operation)
            ? Disposable.Create(() => Release(address, operation))
            : Disposable.Empty;

    private static async Task CallBack<T>(AssetLoadOperation operation, Action<T?> callback)
        where T : class => callback(await operation.Task as T);

    /// <summary>Everybody's load of one address.</summary>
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
