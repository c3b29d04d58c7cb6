using Engine;
using R3;

namespace Verdanth;

/// <summary>
/// A short row or column of things that are made from one template: costs, rewards, lines of text. Hundreds of rows belong into a
/// `UIScrollListView`.
/// </summary>
public partial class UIBaseItemList : UIWidget
{
    /// <summary>Shows new items one after another, after a delay; both in seconds.</summary>
    [Inline]
    public sealed class DelayActiveData
    {
        public float Delay,
            Interval;

        /// <summary>Each item's own children are hidden and shown with it, so that they begin their movements anew.</summary>
        public bool ActiveInnerChildren;
    }

    private SceneObject? _parent;
    private Template? _template;

    /// <summary>In place of the template: its address, loaded with the first item.</summary>
    private string _assetAddress = "";
    private readonly AssetSlot<Template> _loaded = new();
    private readonly Dictionary<string, Template?> _addressed = [];

    /// <summary>For lists whose items differ: the code says which of them.</summary>
    private List<Template> _templates = [];

    private DelayActiveData? _delayData;
    private readonly List<UIBase> _list = [];
    private readonly Queue<UIBase> _unseen = new();
    private CancellationTokenSource? _reveal;
    private int _updates;

    /// <summary>Items are made below this.</summary>
    public SceneObject GetItemParent => _parent ?? Owner;

    /// <summary>What items are made from unless the code names another.</summary>
    public Template? Template => _assetAddress.Length > 0 ? _loaded.Get(_assetAddress, Life) : _template;

    /// <summary>Those that are shown. Others wait for their next use.</summary>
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

    public void OrderChildren(Comparison<UIBase> comparison)
    {
        var order = _list.Order(Comparer<UIBase>.Create(comparison)).ToArray();
        _list.Clear();
        _list.AddRange(order);
        for (var i = 0; i < order.Length; i++)
            order[i].Owner.SiblingIndex = i;
    }

    /// <summary>All at once: the player does not want to wait.</summary>
    public void StopAndComplete()
    {
        if (_reveal is null)
            return;
        _reveal.Cancel();
        _reveal = null;
        while (_unseen.TryDequeue(out var item))
            Reveal(item, true);
    }

    protected override void HandleRelease()
    {
        base.HandleRelease();
        _reveal?.Cancel();
        _reveal = null;
        _unseen.Clear();
        // They close with this list.
        _list.Clear();
    }

    private async Task StartDelayActive(DelayActiveData timing)
    {
        StopAndComplete();
        var reveal = _reveal = new CancellationTokenSource();
        foreach (var item in GetItems())
            _unseen.Enqueue(item);
        foreach (var item in _unseen)
            Reveal(item, false);
        await WaitRounded(timing.Delay, reveal.Token);
        while (_unseen.TryDequeue(out var item))
        {
            Reveal(item, true);
            await WaitRounded(timing.Interval, reveal.Token);
        }
        if (_reveal == reveal)
            _reveal = null;
    }

    private void Reveal(UIBase item, bool isShown)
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
