namespace Verdanth;

/// <summary>
/// Fills the list. The actions run before an item is seen: `_costs.AddOrUpdateItems&lt;UICostIcon>(costs.Count, (i, icon) =>
/// icon.SetData(costs[i]))`.
/// </summary>
public partial class UIBaseItemList
{
    public void AddItem<T>(Action<T>? onBeforeInitialize = null)
        where T : UIBase => AddItem(Template, onBeforeInitialize);

    public void AddItem<T>(int templateIndex, Action<T>? onBeforeInitialize = null)
        where T : UIBase => AddItem(_templates[templateIndex], onBeforeInitialize);

    public void AddItem<T>(Template? template, Action<T>? onBeforeInitialize = null)
        where T : UIBase => Create(template, _list.Count, onBeforeInitialize);

    public void AddItem<T>(string address, Action<T>? onBeforeInitialize = null)
        where T : UIBase
    {
        // The template stays loaded as long as this list: its sprites and the templates that it names are unloaded with it.
        if (!_addressed.ContainsKey(address))
            _addressed[address] = Assets.Get<Template>(address).EndWith(Life).Value;
        AddItem(_addressed[address], onBeforeInitialize);
    }

    public void InsertItem<T>(int index, Action<T>? onBeforeInitialize = null)
        where T : UIBase =>
        Create<T>(
            Template,
            index,
            item =>
            {
                item.Owner.SiblingIndex = index;
                onBeforeInitialize?.Invoke(item);
            }
        );

    /// <summary>Adds an item that was made elsewhere.</summary>
    [Listed]
    public void AddInstantiatedItem<T>(T item)
        where T : UIBase
    {
        _list.Add(item);
        item.Owner.SetParent(GetItemParent, keepWorld: false);
        item.Owner.LocalScale = System.Numerics.Vector3.One;
        AddDynamicChild(item);
    }

    /// <summary>Adds an item for each piece of data.</summary>
    [Listed]
    public void AddItems<TData, T>(IEnumerable<TData> data, Action<TData, T>? onBeforeInitialize = null)
        where T : UIBase => AddItemsAsTask(data, onBeforeInitialize).Forget();

    /// <summary>
    /// Adds an item for each piece of data. Ends when all of them are there and shown, and returns those that could be made.
    /// </summary>
    public async Task<T[]> AddItemsAsTask<TData, T>(IEnumerable<TData> data, Action<TData, T>? onBeforeInitialize = null)
        where T : UIBase
    {
        var creations = data.Select(one => Create<T>(Template, _list.Count, item => onBeforeInitialize?.Invoke(one, item))).ToArray();
        var items = new List<T>();
        foreach (var creation in creations)
            if (await creation is { } item)
                items.Add(item);
        try
        {
            if (_delayData is not null && !IsDead)
                await StartDelayActive(_delayData);
        }
        catch (OperationCanceledException) { }
        return [.. items];
    }

    /// <summary>
    /// Shows exactly `count` items: fills those that are there anew, and makes the missing ones. Items beyond that are hidden for later
    /// use.
    /// </summary>
    public void AddOrUpdateItems<T>(int count, Action<int, T>? onAddOrUpdate = null)
        where T : UIBase => AddOrUpdate(count, Template, onAddOrUpdate);

    [Listed]
    public void AddOrUpdateItems<T>(int templateIndex, int count, Action<int, T>? onAddOrUpdate = null)
        where T : UIBase => AddOrUpdate(count, _templates[templateIndex], onAddOrUpdate);

    /// <summary>
    /// Does the same as `AddOrUpdateItems`, but shows the items only when everything else in the window is ready, too. If it is called
    /// again before that, only the last call counts.
    /// </summary>
    [Listed]
    public void AddOrUpdateItemsAsync<T>(int count, Action<int, T>? onAddOrUpdate = null)
        where T : UIBase
    {
        var before = _list.ToArray();
        var call = ++_updates;
        for (var i = 0; i < Math.Max(count, before.Length); i++)
        {
            var index = i;
            if (i >= before.Length)
            {
                _asyncUpdater.AddAsync(
                    () =>
                        call == _updates
                            ? Create<T>(Template, _list.Count, item => onAddOrUpdate?.Invoke(index, item))
                            : Task.FromResult<T?>(null),
                    item => item?.Owner.SetActiveSafe(true)
                );
                continue;
            }
            if (i < count && before[i] is T item)
                onAddOrUpdate?.Invoke(i, item);
            _asyncUpdater.Add(() =>
            {
                if (call == _updates)
                    before[index].Owner.SetActiveSafe(index < count);
            });
        }
    }

    public (int Index, T? Item) FindItem<T>(Predicate<T> predicate)
        where T : UIBase
    {
        for (var i = 0; i < _list.Count; i++)
            if (_list[i] is T item && predicate(item))
                return (i, item);
        return (-1, null);
    }

    /// <summary>Runs the action for all items, also for hidden ones.</summary>
    public void ForEach<T>(Action<T> action)
        where T : UIBase
    {
        for (var i = 0; i < _list.Count; i++)
            if (_list[i] is T item)
                action(item);
    }

    public T? GetItem<T>(int index)
        where T : UIBase => GetItem(index) as T;

    public IEnumerable<T> GetItems<T>()
        where T : UIBase => GetItems().OfType<T>();

    public bool RemoveItem<T>(Predicate<T> predicate)
        where T : UIBase => RemoveItem(FindItem(predicate).Item);

    private void AddOrUpdate<T>(int count, Template? template, Action<int, T>? onAddOrUpdate)
        where T : UIBase
    {
        _updates++;
        var before = _list.Count;
        for (var i = 0; i < count; i++)
        {
            var index = i;
            if (i >= before)
                AddItem<T>(template, item => onAddOrUpdate?.Invoke(index, item));
            else
            {
                _list[i].Owner.SetActiveSafe(true);
                if (_list[i] is T item)
                    onAddOrUpdate?.Invoke(i, item);
            }
        }
        for (var i = count; i < before; i++)
            _list[i].Owner.SetActiveSafe(false);
    }

    // Ends when the item is there. Null when it could not be made.
    private Task<T?> Create<T>(Template? template, int index, Action<T>? onBeforeInitialize)
        where T : UIBase
    {
        if (template is null)
            return Task.FromResult<T?>(null);
        return UIManager.Instance.CreateAsync<T>(
            template,
            GetItemParent,
            item =>
            {
                _list.Insert(Math.Min(index, _list.Count), item);
                onBeforeInitialize?.Invoke(item);
            }
        );
    }
}
