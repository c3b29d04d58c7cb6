namespace Verdanth;

/// <summary>
/// Keeps the numbers on all badges. Features only say what has changed: `ReddotManager.Instance.Refresh(ReddotTagHelper.MailReddotTag)`.
/// Once a frame, the handlers with a changed tag count anew.
/// </summary>
public sealed class ReddotManager : VanillaSingleton<ReddotManager>
{
    /// <summary>The count of one handler, and the badges that show it.</summary>
    private sealed class ReddotData
    {
        private readonly Action _updateBadges;
        private long _reservedAt = -1;

        public ReddotData(string name)
        {
            Name = name;
            _updateBadges = UpdateBadges;
        }

        /// <summary>The handler's name in the player's preferences.</summary>
        public string Name { get; }

        public int? Value { get; private set; }

        /// <summary>
        /// The part of the value that can be new to the player: all of it, or 0 while the handler's `IsQuiet` is true. Null before the
        /// first count.
        /// </summary>
        public int? Loud { get; private set; }

        /// <summary>The count that the player has seen: only a higher one is new.</summary>
        public int Seen { get; set; }

        public bool IsNew { get; private set; }

        /// <summary>The real time until which a count of 0 may mean that the data has not arrived yet.</summary>
        public double AwaitedUntil { get; set; }
        public HashSet<Reddot> Reddots { get; } = [];

        public void See()
        {
            if (!IsNew)
                return;
            Seen = Loud ?? 0;
            IsNew = false;
            UpdateBadges();
        }

        public void Set(int value, int loud)
        {
            (Value, Loud) = (value, loud);
            IsNew = loud > Seen;
            // Updates the badges once a frame at most. Waiting for the last update to run would not do, since the throttler may drop it.
            if (_reservedAt == GameClock.Frame || Reddots.Count == 0)
                return;
            _reservedAt = GameClock.Frame;
            TimeSliceThrottler.IntervalInstance.ReserveAction(_updateBadges);
        }

        private void UpdateBadges()
        {
            _reservedAt = -1;
            Reddots.RemoveWhere(static badge => badge.IsDead);
            foreach (var badge in Reddots)
                badge.UpdateValue(Value ?? 0, IsNew);
        }
    }

    // A badge may count 0 only because its data, such as mails or rankings, has not arrived yet. This is how long that can last, from the
    // player's arrival in the game or from the badge's first count.
    private const double ArrivalSeconds = 60;

    private readonly Dictionary<ReddotHandler, ReddotData> _reddotDatas = [];
    private readonly Dictionary<ORVEKGameplayTag, HashSet<ReddotHandler>> _handlers = [];
    private readonly HashSet<ReddotHandler> _evaluatedReddotsThisFrame = [];
    private readonly List<ReddotHandler> _due = [];

    // The counts that the player has seen, by the handlers' names, as the preferences keep them. Handlers that are not in use now have
    // theirs, too.
    private Dictionary<string, int> _seen = [];
    private bool _isSeenChanged;

    // Whether the server's first data on the player is still arriving. A low count does not mean then that something is gone.
    private bool _isEntering;

    private HashSet<ORVEKGameplayTag> _refreshTargetTags = [],
        _refreshing = [];

    /// <summary>Lets the handlers count from the end of the login on, also those whose tags were refreshed earlier.</summary>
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
    /// Called when nearly all of the server's data has arrived. Lowers the counts that the player has seen to the present ones, so that
    /// whatever is added later is new. A count of 0 only counts after a while, since its data may still arrive.
    /// </summary>
    public void EndEntering()
    {
        _isEntering = false;
        foreach (var data in _reddotDatas.Values)
        {
            if (data.Loud == 0)
                data.AwaitedUntil = GameClock.RealTime + ArrivalSeconds;
            ForgetGone(data, data.Loud ?? data.Seen);
        }
    }

    /// <summary>Lets all handlers with that tag, or with one above or below it, count anew; without a tag, every handler.</summary>
    public void Refresh(ORVEKGameplayTag? gameplayTag = null) => _refreshTargetTags.Add(gameplayTag ?? ReddotTagHelper.RootReddotTag);

    public void Refresh(IEnumerable<ORVEKGameplayTag> gameplayTags) => _refreshTargetTags.UnionWith(gameplayTags);

    public void Refresh(Reddot? reddot)
    {
        if (reddot.IsAlive())
            Refresh(reddot.Handler is { } handler ? new ORVEKGameplayTag(handler.ActivationTag) : null);
    }

    /// <summary>Lets the badge show its handler's count. False when it does so already, or has no handler.</summary>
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

    /// <summary>Marks what the badge counts as seen by the player: from now on only a higher count is new.</summary>
    public void See(Reddot reddot)
    {
        if (reddot.Handler is not { } handler || !_reddotDatas.TryGetValue(handler, out var data))
            return;
        data.See();
        Remember(data);
    }

    /// <summary>Lets the handler count anew whenever that tag is refreshed.</summary>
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

    /// <summary>Lets the handler count and updates its badges, unless that has been done in this pass. Returns the count.</summary>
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
            data.AwaitedUntil = GameClock.RealTime + ArrivalSeconds;
        // First lowers `Seen` to the former count, if it was too early for that until now. So whatever has come since is new to the player.
        ForgetGone(data, data.Loud ?? data.Seen);
        ForgetGone(data, loud);
        data.Set(value, loud);
        return value;
    }

    /// <summary>Returns the handler's count without storing it or updating badges.</summary>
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
        // What is refreshed or added during this pass is left for the next one.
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

    // Saves once a frame at most, however many counts have changed.
    private void SaveSeen()
    {
        if (!_isSeenChanged)
            return;
        _isSeenChanged = false;
        OrvekPlayerPrefs.SetDataUnique(OrvekPlayerPrefsKey.SeenBadges, _seen);
    }
}
