namespace Verdanth;

/// <summary>
/// The warnings of troops, rallies and scouts on their way to something of the player's. At home they come from the game server's
/// summaries, in an adventure and on a visit from the utility server.
/// </summary>
public sealed class EarlyWarningManager : ComponentSingleton<EarlyWarningManager>
{
    private readonly OrderedDictionary<string, EarlyWarningData> _warnings = [];
    private readonly List<EEarlyWarningCategory> _categories = [];
    private readonly Lifetime _source = new();
    private bool _refreshClientSaveData = true;

    public EarlyWarningManager() => CategoryRotation = new EarlyWarningCategoryRotation(this);

    /// <summary>All warnings, the oldest first.</summary>
    public IReadOnlyList<EarlyWarningData> FullList => _warnings.Values;

    /// <summary>The categories that have a warning, in the order in which they got their first one.</summary>
    public IReadOnlyList<EEarlyWarningCategory> Categories => _categories;

    public EarlyWarningCategoryRotation CategoryRotation { get; }

    /// <summary>Raised when warnings have been added or removed.</summary>
    public Signal OnEarlyWarningDataChanged { get; } = new();

    /// <summary>Raised when a warning has ended: its troop is no longer on its way, or the fight is over.</summary>
    public Signal<EarlyWarningData> OnEnded { get; } = new();

    /// <summary>
    /// Whether the screen's edge may glow for this category: it has a warning that is not muted. For help from allies it glows only while
    /// the camera is near, and never in an adventure.
    /// </summary>
    public bool CanShowEffect(EEarlyWarningCategory category) =>
        (category != EEarlyWarningCategory.Support || AdventureFieldStateMachine.Current is null && BattleManager.IsNearEnough)
        && FullList.Any(one => one.Category == category && one.EffectEnabled);

    /// <summary>
    /// Removes all warnings, and takes new ones from the game server's summaries. Call this only after the login: the first list decides
    /// which muted warnings stay muted, so it must be complete.
    /// </summary>
    public void Initialize()
    {
        Release();
        EarlyWarningPortableManager.Instance.DisposeUpdater();
        var troops = MyTroopContextMananger.Instance;
        troops.OnUpdatedLatestTroopTargetSummaryData.Listen(_source, Update);
        if (troops.LatestTroopTargetSummaryData.Count > 0)
            Update();

        void Update() => UpdateEarlyWarningList(EarlyWarningListCreator.GetEarlyWarningList(troops.LatestTroopTargetSummaryData.Values));
    }

    /// <summary>Removes all warnings, and takes new ones from the utility server until `Initialize` is called.</summary>
    public void InitializeWithPortable()
    {
        Release();
        var portable = EarlyWarningPortableManager.Instance;
        portable.OnUpdated.Listen(_source, UpdateEarlyWarningList);
        portable.StartEarlyWariningUpdater();
    }

    /// <summary>Removes all warnings and stops listening to their source. Which of them are muted stays stored.</summary>
    public void Release()
    {
        Forget();
        CategoryRotation.ChangeCategory(null);
        OnEarlyWarningDataChanged.Raise();
    }

    /// <summary>Takes the whole list of warnings from a source. Warnings that are not in it have ended.</summary>
    public void UpdateEarlyWarningList(IReadOnlyList<EarlyWarningReport> reports)
    {
        var priority = EarlyWarningResource.Instance.DefaultPriority;
        var before = _categories.ToList();
        var removed = FullList.ExceptBy(reports.Select(static one => one.Key), static one => one.Key).ToList();
        var added = reports.ExceptBy(_warnings.Keys, static one => one.Key).OrderBy(one => priority.IndexOf(one.Category)).ToList();
        foreach (var report in reports)
            _warnings.GetValueOrDefault(report.Key)?.Take(report);
        removed.ForEach(Remove);
        var newCategories = added.Select(static one => one.Category).Except(_categories).ToList();
        _categories.AddRange(newCategories);
        added.ForEach(Add);
        if (_refreshClientSaveData)
            ApplyingStoredClientData();
        if (removed.Count + added.Count == 0)
            return;
        CategoryRotation.EarlyWarningDataChanged(before, newCategories);
        OnEarlyWarningDataChanged.Raise();
        removed.ForEach(OnEnded.Raise);
    }

    public override void OnWillExit()
    {
        base.OnWillExit();
        Forget();
        CategoryRotation.Release();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        UISceneManager.Instance.UISceneOpenedEvent.Subscribe(Life, _ => CategoryRotation.UpdateEffect());
        CameraManager.Instance.CurrentLodReactive.Subscribe(
            Life,
            _ =>
            {
                // Without a category, any glow is that of the tutorial, and stays.
                if (CategoryRotation.CurrentCategory is not null)
                    CategoryRotation.UpdateEffect();
            }
        );
    }

    private void Forget()
    {
        _source.Clear();
        foreach (var warning in FullList)
            warning.End();
        _warnings.Clear();
        _categories.Clear();
        _refreshClientSaveData = true;
    }

    private void Add(EarlyWarningReport report)
    {
        var warning = new EarlyWarningData(report);
        _warnings[warning.Key] = warning;
        warning.OnEffectEnabledChanged.Listen(CategoryRotation.UpdateEffect);
        warning.BindEffectEndEvent();
    }

    private void Remove(EarlyWarningData warning)
    {
        _warnings.Remove(warning.Key);
        warning.End();
        warning.ClearStoredEffectOffState();
        if (FullList.All(one => one.Category != warning.Category))
            _categories.Remove(warning.Category);
    }

    // Mutes the warnings that the player had muted before the last start. What is stored of warnings that have ended since is deleted.
    private void ApplyingStoredClientData()
    {
        _refreshClientSaveData = false;
        OrvekPlayerPrefs.LoadEarlyWarningContentPrefs(MyCharacterContextManager.Instance.CharacterId.ToString());
        var muted = FullList.Where(static one => OrvekPlayerPrefs.TryGetBoolEarlyWarning(one.Key, out var isOn) && !isOn).ToList();
        OrvekPlayerPrefs.DeleteAllEarlyWarningContent();
        foreach (var warning in muted)
            warning.SetEffectEnable(false);
    }
}
