using R3;

namespace Verdanth;

/// <summary>
/// A short row or column of things that are made from one template: costs, rewards, lines of text. Hundreds of rows belong into a
/// `UIScrollListView`.
/// </summary>
public partial class UIBaseItemList : UIWidget
{
    /// <summary>
    /// After `AddItems`, shows the list's items one after another: the first after `Delay`, each further one after `Interval`. Both are in
    /// seconds, and rounded to whole ones.
    /// </summary>
    [Inline]
    public sealed class DelayActiveData
    {
        public float Delay,
            Interval;

        /// <summary>Whether each item's own children are hidden and shown with it, so that their animations begin anew.</summary>
        public bool ActiveInnerChildren;
    }

    private SceneObject? _parent;
    private Template? _template;

    // The address of the template, which is then loaded with the first item. Used instead of `_template`, unless empty.
    private string _assetAddress = "";
    private readonly AssetSlot<Template> _loaded = new();
    private readonly Dictionary<string, Template?> _addressed = [];

    // The templates of a list with several kinds of items. The code that adds an item chooses one.
    private List<Template> _templates = [];

    private DelayActiveData? _delayData;
    private readonly List<UIBase> _list = [];
    private readonly Queue<UIBase> _unseen = new();
    private CancellationTokenSource? _reveal;
    private int _updates;

    /// <summary>The parent of the items.</summary>
    public SceneObject GetItemParent => _parent ?? Owner;

    /// <summary>The template of the items, unless the code that adds one names another.</summary>
    public Template? Template => _assetAddress.Length > 0 ? _loaded.Get(_assetAddress, Life) : _template;

    /// <summary>How many items are shown. Hidden ones are kept for later use.</summary>
    public int Count => _list.Count(IsShown);

    public IEnumerable<UIBase> GetItems() => _list.Where(IsShown);

    public UIBase? GetItem(int index) => index >= 0 && index < Count ? _list[index] : null;

    [Listed]
    public int IndexOf(UIBase item) => _list.IndexOf(item);

    public bool RemoveItem(UIBase? item)
    {
        StopAndComplete();
        if (item is null || !_list.Remove(item))
            return false;
        item.OrNull()?.Close();
        return true;
    }

    public bool RemoveItem(int index) => index < _list.Count && RemoveItem(_list[index]);

    public void RemoveItemAll()
    {
        StopAndComplete();
        var all = _list.ToArray();
        _list.Clear();
        foreach (var item in all.Reverse())
            item.OrNull()?.Close();
    }

    [Listed]
    public void OrderChildren(Comparison<UIBase> comparison)
    {
        var order = _list.Order(Comparer<UIBase>.Create(comparison)).ToArray();
        _list.Clear();
        _list.AddRange(order);
        for (var i = 0; i < order.Length; i++)
            order[i].Owner.SiblingIndex = i;
    }

    /// <summary>Shows all items at once that are still waiting for their turn.</summary>
    public void StopAndComplete()
    {
        if (_reveal is null)
            return;
        _reveal.Cancel();
        _reveal = null;
        while (_unseen.TryDequeue(out var item))
            SetShown(item, true);
    }

    protected override void HandleRelease()
    {
        base.HandleRelease();
        _reveal?.Cancel();
        _reveal = null;
        _unseen.Clear();
        // `Release` closes the items themselves, as children of this list.
        _list.Clear();
    }

    private async Task StartDelayActive(DelayActiveData timing)
    {
        StopAndComplete();
        var reveal = _reveal = new CancellationTokenSource();
        foreach (var item in GetItems())
            _unseen.Enqueue(item);
        foreach (var item in _unseen)
            SetShown(item, false);
        await WaitRounded(timing.Delay, reveal.Token);
        while (_unseen.TryDequeue(out var item))
        {
            SetShown(item, true);
            await WaitRounded(timing.Interval, reveal.Token);
        }
        if (_reveal == reveal)
            _reveal = null;
    }

    private void SetShown(UIBase item, bool isShown)
    {
        if (_delayData?.ActiveInnerChildren == true && !item.IsDead)
            foreach (var child in item.Owner.Children)
                child.Active = isShown;
        item.SetActiveSafe(isShown);
    }

    private static Task WaitRounded(float seconds, CancellationToken token)
    {
        var whole = Math.Round(seconds);
        return whole > 0 ? Wait.RealSeconds(whole, token) : Task.CompletedTask;
    }

    private static bool IsShown(UIBase item) => item is { IsDead: false, Owner.Active: true };
}
