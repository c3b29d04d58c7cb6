using Engine;

namespace Verdanth;

/// <summary>
/// Who is heading for something of the player's. At home that follows from the game server's summaries; in an adventure and on a visit the
/// utility server is asked.
/// </summary>
public sealed class EarlyWarningManager : ComponentSingleton<EarlyWarningManager>
{
    private readonly OrderedDictionary<string, EarlyWarningData> _warnings = [];
    private readonly List<EEarlyWarningCategory> _categories = [];
    private readonly Lifetime _source = new();
    private bool _refreshClientSaveData = true;

    public EarlyWarningManager() => CategoryRotation = new EarlyWarningCategoryRotation(this);

    /// <summary>In the order of their arrival.</summary>
    public IReadOnlyList<EarlyWarningData> FullList => _warnings.Values;

    /// <summary>Those that have a warning, in the order of their first ones.</summary>
    public IReadOnlyList<EEarlyWarningCategory> Categories => _categories;

    public EarlyWarningCategoryRotation CategoryRotation { get; }

    /// <summary>Warnings have come or gone.</summary>
    public Signal OnEarlyWarningDataChanged { get; } = new();

    /// <summary>Nobody is coming any more, or the fight is over.</summary>
    public Signal<EarlyWarningData> OnEnded { get; } = new();

    /// <summary>The edge may glow for something new: for help at home and on the near map only.</summary>
    public bool CanShowEffect(EEarlyWarningCategory category) =>
        (category != EEarlyWarningCategory.Support || AdventureFieldStateMachine.Current is null && BattleManager.IsNearEnough)
        && FullList.Any(one => one.Category == category && one.EffectEnabled);

    /// <summary>Begins anew with the game server's summaries. The login must be over: a list that lacks a muted warning forgets the muting.</summary>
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

    /// <summary>Begins anew with the utility server's reports, until `Initialize` is called.</summary>
    public void InitializeWithPortable()
    {
        Release();
        var portable = EarlyWarningPortableManager.Instance;
        portable.OnUpdated.Listen(_source, UpdateEarlyWarningList);
        portable.StartEarlyWariningUpdater();
    }

    /// <summary>Forgets all warnings and their source, but not which of them are muted.</summary>
    public void Release()
    {
        Forget();
        CategoryRotation.ChangeCategory(null);
        OnEarlyWarningDataChanged.Raise();
    }

    /// <summary>Takes a source's whole list: what it leaves out is over.</summary>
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
        CameraManager.Instance.CurrentLodReactive.Subscribe(Life, _ => CategoryRotation.UpdateEffect());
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

    // What is stored of warnings that have ended meanwhile is dropped.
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
