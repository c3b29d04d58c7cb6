using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>How much the player has of each currency and point, by the member's name: "Food", "ActionPoint".</summary>
public sealed class ResourceInfo
{
    private readonly Dictionary<string, ResourceStuffBase> _resourceStuffs = [];

    /// <summary>The id and what stands behind it. Free gems are told as a change of "Gem", whose amount holds both.</summary>
    public Signal<(string Id, ResourceStuffBase Resource)> ResourceAmountChanged { get; } = new();

    /// <summary>The first message of each kind has come. It names all that the player will ever have here.</summary>
    public bool IsCurrencyInitialized { get; private set; }
    public bool IsPointInitialized { get; private set; }

    public ResourceStuffBase? GetResourceData(string typeId) => _resourceStuffs.GetValueOrDefault(typeId);

    public long GetResourceAmount(string typeId) => GetResourceData(typeId)?.Amount ?? 0;

    public void Update(SC_CHANGE_CURRENCY_DATA message)
    {
        if (!IsCurrencyInitialized)
        {
            foreach (var one in message.updated)
                _resourceStuffs.TryAdd(one.type.ToString(), new CurrencyStuff(one));
            IsCurrencyInitialized = message.updated.Count > 0;
        }
        foreach (var one in message.updated)
        {
            if (GetResourceData(one.type.ToString()) is not { } currency)
                continue;
            currency.Amount = one.amount;
            OnChanged(currency);
        }
    }

    public void Update(SC_CHANGE_POINT_DATA message)
    {
        if (!IsPointInitialized)
        {
            // One that grows by itself and is named twice would go on growing after the game has ended.
            foreach (var one in message.updated)
                if (!_resourceStuffs.ContainsKey(one.type.ToString()))
                    _resourceStuffs.Add(one.type.ToString(), new PointStuff(one));
            IsPointInitialized = message.updated.Count > 0;
        }
        foreach (var one in message.updated)
        {
            if (GetResourceData(one.type.ToString()) is not PointStuff point)
                continue;
            var wasFull = point.IsOverMaxChargeCount;
            point.Amount = one.amount;
            // It stood still until now, however far above its most it was.
            if (wasFull && !point.IsOverMaxChargeCount)
                point.UpdateLastChargeTime(TimeUtil.Now);
            OnChanged(point);
        }
    }

    public void OnChanged(ResourceStuffBase resource)
    {
        var told = resource is CurrencyStuff { Node.PreCurrencyId: { } first } ? GetResourceData(first.ToString()) ?? resource : resource;
        ResourceAmountChanged.Raise((told.Id, told));
    }

    /// <summary>Nothing grows any more.</summary>
    public void Dispose()
    {
        foreach (var resource in _resourceStuffs.Values)
            resource.Dispose();
    }
}
