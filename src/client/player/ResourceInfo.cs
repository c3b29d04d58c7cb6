namespace Verdanth;

/// <summary>
/// How much the player has of each currency and point. Their ids are the names of the enums' members: "Food", "ActionPoint".
/// </summary>
public sealed class ResourceInfo
{
    private readonly Dictionary<string, ResourceStuffBase> _resourceStuffs = [];

    /// <summary>
    /// Raised with the id and the new state of what has changed. A change of free gems is reported under the id "Gem", since the amount of
    /// "Gem" includes the free ones.
    /// </summary>
    public Signal<(string Id, ResourceStuffBase Resource)> ResourceAmountChanged { get; } = new();

    /// <summary>True when the first message about currencies has come. It names all currencies that the player can ever have.</summary>
    public bool IsCurrencyInitialized { get; private set; }

    /// <summary>True when the first message about points has come. It lists every kind of points that the player can ever have.</summary>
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
            // If the message lists a kind of points twice, only one object is created for it, since nothing would stop the timer of a
            // second one.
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
            // Points of this kind did not grow while they were at their maximum. They begin to grow now.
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

    /// <summary>Stops the timers of all points that grow by themselves, such as action points.</summary>
    public void Dispose()
    {
        foreach (var resource in _resourceStuffs.Values)
            resource.Dispose();
    }
}
