using Engine;

namespace Verdanth;

/// <summary>
/// Counts for all badges. Features only say what has changed: `ReddotManager.Instance.Refresh(ReddotTagHelper.MailReddotTag)`. Once a
/// frame, what hangs on the changed tags is counted, each thing once.
/// </summary>
public sealed class ReddotManager : VanillaSingleton<ReddotManager>
{
    /// <summary>One count and its badges.</summary>
    private sealed class ReddotData
    {
        private readonly Action _tell;
        private long _reservedAt = -1;

        public ReddotData(string name)
        {
            Name = name;
            _tell = Tell;
        }

        /// <summary>In the player's file.</summary>
        public string Name { get; }

        public int? Value { get; private set; }

        /// <summary>What can be news: the value, or nothing while all of it is quiet.</summary>
        public int? Loud { get; private set; }

        /// <summary>So many of them the player has seen.</summary>
        public int Seen { get; set; }

        public bool IsNew { get; private set; }

        /// <summary>Until then nothing to count may mean that it has not come yet.</summary>
        public double AwaitedUntil { get; set; }
        public HashSet<Reddot> Reddots { get; } = [];

        public void See()
        {
            if (!IsNew)
                return;
            Seen = Loud ?? 0;
            IsNew = false;
            Tell();
        }

        public void Set(int value, int loud)
        {
            (Value, Loud) = (value, loud);
            IsNew = loud > Seen;
            // Once a frame, not once until it is told: what waits to be told may be dropped.
            if (_reservedAt == GameClock.Frame || Reddots.Count == 0)
                return;
            _reservedAt = GameClock.Frame;
            TimeSliceThrottler.IntervalInstance.ReserveAction(_tell);
        }

        private void Tell()
        {
            _reservedAt = -1;
            Reddots.RemoveWhere(static badge => badge.IsDead);
            foreach (var badge in Reddots)
                badge.UpdateValue(Value ?? 0, IsNew);
        }
    }

    // Mails, ranks and pages are asked for when the player is in the game, or looks at them.
    private const double ComesWithin = 60;

    private readonly Dictionary<ReddotHandler, ReddotData> _reddotDatas = [];
    private readonly Dictionary<ORVEKGameplayTag, HashSet<ReddotHandler>> _handlers = [];
    private readonly HashSet<ReddotHandler> _evaluatedReddotsThisFrame = [];
    private readonly List<ReddotHandler> _due = [];

    // What the player has seen, by the names of the counts; also of those that nobody has asked for since the start.
    private Dictionary<string, int> _seen = [];
    private bool _isSeenChanged;

    // The server's word on the player is still coming in: a count that is low has not fallen.
    private bool _isEntering;

    private HashSet<ORVEKGameplayTag> _refreshTargetTags = [],
        _refreshing = [];

    /// <summary>The player is in the game. What was refreshed before is counted now.</summary>
    public void EndLogin()
    {
        Disposables.Clear();
        _isEntering = true;
        _seen = [];
        OrvekPlayerPrefs.TryGetDataUnique(OrvekPlayerPrefsKey.SeenBadges, ref _seen);
        foreach (var data in _reddotDatas.Values)
            data.Seen = _seen.GetValueOrDefault(data.Name);
        UpdateManager.Instance.AddLateUpdateListener(OnLateUpdate).EndWith(Disposables);
    }

    /// <summary>
    /// Nearly all is there that can be counted. What has gone while the player was away is news when it comes again; where there is nothing,
    /// that shows a little later.
    /// </summary>
    public void EndEntering()
    {
        _isEntering = false;
        foreach (var data in _reddotDatas.Values)
        {
            if (data.Loud == 0)
                data.AwaitedUntil = GameClock.RealTime + ComesWithin;
            ForgetGone(data, data.Loud ?? data.Seen);
        }
    }

    /// <summary>Something has changed there; without a tag, everywhere.</summary>
    public void Refresh(ORVEKGameplayTag? gameplayTag = null) => _refreshTargetTags.Add(gameplayTag ?? ReddotTagHelper.RootReddotTag);

    public void Refresh(IEnumerable<ORVEKGameplayTag> gameplayTags) => _refreshTargetTags.UnionWith(gameplayTags);

    public void Refresh(Reddot? reddot)
    {
        if (reddot.IsAlive())
            Refresh(reddot.Handler is { } handler ? new ORVEKGameplayTag(handler.ActivationTag) : null);
    }

    /// <summary>False when it was there already, or has nothing to count.</summary>
    public bool RegisterReddot(Reddot reddot)
    {
        if (reddot.Handler is not { } handler)
            return false;
        AddReddotHandlerByTag(handler, handler.ActivationTag);
        return DataOf(handler).Reddots.Add(reddot);
    }

    public void UnregisterReddot(Reddot reddot)
    {
        if (reddot.Handler is { } handler && _reddotDatas.TryGetValue(handler, out var data))
            data.Reddots.Remove(reddot);
    }

    /// <summary>The player looks at what the badge counts: from now on only more of it is news.</summary>
    public void See(Reddot reddot)
    {
        if (reddot.Handler is not { } handler || !_reddotDatas.TryGetValue(handler, out var data))
            return;
        data.See();
        Remember(data);
    }

    /// <summary>Counted with that tag from now on.</summary>
    public void AddReddotHandlerByTag(ReddotHandler handler, ORVEKGameplayTag activationTag)
    {
        if (!_handlers.TryGetValue(activationTag, out var there))
            _handlers[activationTag] = there = [];
        if (there.Add(handler))
            Refresh(activationTag);
    }

    [Listed]
    public void RemoveReddotHandlerByTag(ReddotHandler handler, ORVEKGameplayTag activationTag) =>
        _handlers.GetValueOrDefault(activationTag)?.Remove(handler);

    /// <summary>Counts it, unless that has been done in this pass.</summary>
    public int Evaluate(ReddotHandler? handler)
    {
        if (handler is null)
            return 0;
        if (!_evaluatedReddotsThisFrame.Add(handler))
            return GetCachedReddotValue(handler);
        var value = EvaluateReddotValueImmediately(handler);
        var loud = handler.IsQuiet ? 0 : value;
        var data = DataOf(handler);
        if (data.Loud is null && loud == 0)
            data.AwaitedUntil = GameClock.RealTime + ComesWithin;
        // What should have come by now has gone, even if the same number is there again.
        ForgetGone(data, data.Loud ?? data.Seen);
        ForgetGone(data, loud);
        data.Set(value, loud);
        return value;
    }

    /// <summary>Counts it and keeps nothing: for the parts of a sum.</summary>
    public static int EvaluateReddotValueImmediately(ReddotHandler handler)
    {
        try
        {
            return handler.Internal_Evaluate();
        }
        catch (Exception e)
        {
            Log.Exception(e, handler.GetType().Name);
            return 0;
        }
    }

    public bool TryGetCachedReddotValue(ReddotHandler handler, out int value)
    {
        var cached = _reddotDatas.GetValueOrDefault(handler)?.Value;
        value = cached ?? 0;
        return cached is not null;
    }

    public int GetCachedReddotValue(ReddotHandler handler) => TryGetCachedReddotValue(handler, out var value) ? value : 0;

    private void OnLateUpdate()
    {
        _evaluatedReddotsThisFrame.Clear();
        SaveSeen();
        if (_refreshTargetTags.Count == 0)
            return;
        // What is refreshed or added meanwhile is for the next pass.
        (_refreshing, _refreshTargetTags) = (_refreshTargetTags, _refreshing);
        foreach (var (tag, handlers) in _handlers)
        foreach (var target in _refreshing)
            if (target.CompareWithTag(tag) == ETagCompareResult.Match)
            {
                _due.AddRange(handlers);
                break;
            }
        foreach (var handler in _due)
            Evaluate(handler);
        _due.Clear();
        _refreshing.Clear();
        _evaluatedReddotsThisFrame.Clear();
    }

    private ReddotData DataOf(ReddotHandler handler)
    {
        if (!_reddotDatas.TryGetValue(handler, out var data))
        {
            var name = handler.ToString();
            _reddotDatas[handler] = data = new ReddotData(name) { Seen = _seen.GetValueOrDefault(name) };
        }
        return data;
    }

    private void ForgetGone(ReddotData data, int value)
    {
        if (_isEntering || value >= data.Seen || GameClock.RealTime < data.AwaitedUntil)
            return;
        data.Seen = value;
        Remember(data);
    }

    private void Remember(ReddotData data)
    {
        if (data.Seen == _seen.GetValueOrDefault(data.Name))
            return;
        if (data.Seen > 0)
            _seen[data.Name] = data.Seen;
        else
            _seen.Remove(data.Name);
        _isSeenChanged = true;
    }

    // Once a frame, however many counts have changed.
    private void SaveSeen()
    {
        if (!_isSeenChanged)
            return;
        _isSeenChanged = false;
        OrvekPlayerPrefs.SetDataUnique(OrvekPlayerPrefsKey.SeenBadges, _seen);
    }
}
