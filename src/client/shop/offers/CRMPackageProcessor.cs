using R3;

namespace Verdanth;

/// <summary>
/// Makes offers of package quests whose goal is reached, unless their package was bought already. An offer's popup opens once by itself.
/// `PackageDataContexts` has the offers by their own template id, not by that of their package.
/// </summary>
public sealed class CRMPackageProcessor : PackageProcessor<CRMPackageDataContext>
{
    private const double RetrySeconds = 10;

    // An offer's popup only opens by itself when the player has touched nothing for this long. Before that, the player may be reading or
    // watching troops.
    private const double QuietSeconds = 25;

    private sealed class CRMLatentPopupData(CRMPackageDataContext offer) : LatentPopupOpenManager.LatentPopupData
    {
        private readonly QuietMoment _moment = new(QuietSeconds);

        // Whether the player is between two tasks: a window has closed or the game has begun, and the player has not touched the city or
        // the map since.
        private bool _isBetweenTasks;

        public override bool IsOver =>
            Packages.CRM.HasOpenedCRMPopup(offer.CRMTemplateId) || !Packages.CRM.PackageDataContexts.ContainsKey(offer.CRMTemplateId);

        public override bool CanOpenPopup()
        {
            if (!QuietMoment.IsScreenFree)
                _isBetweenTasks = true;
            else if (NewInputManager.Instance.PrimaryTouchDown)
                _isBetweenTasks = false;
            return _moment.HasCome()
                && _isBetweenTasks
                && UISceneManager.Instance.IsCurrentSceneReady()
                && UISceneManager.Instance.CurrentScene!.Node.ShowCRMPackagePopup;
        }

        public override string GetPopupId() => offer.CRMNode.PopupId;

        public override void Initialize(UIPopupBase popup) => Packages.CRM.Show(offer, popup);
    }

    private readonly Queue<PackageQuestData> _crmPackagesToUpdate = [];
    private readonly HashSet<int> _openedCRMPackages = [];
    private int _updateLocks;

    /// <summary>Raised when an offer was added or removed.</summary>
    public Signal OnCRMPackageDataUpdated { get; } = new();

    public override void Initialize()
    {
        Packages.PackageQuests.OnPackageQuestInitialized.Listen(Disposables, Enqueue);
        Packages.PackageQuests.OnPackageQuestUpdated.Listen(Disposables, update => Enqueue(update.Current));
    }

    public override void PostLoginInitialize() =>
        UpdateManager.Instance.AddLateUpdateListener(UpdateCRMPackagePurchaseData).EndWith(Disposables);

    /// <summary>
    /// Checks no further offers until the returned token is disposed. An offer that is being checked already may still be added.
    /// </summary>
    public IDisposable LockUpdate()
    {
        _updateLocks++;
        return Disposable.Create(() => _updateLocks--);
    }

    /// <summary>Returns the offers that have a button on the main screen, the one that ends soonest first.</summary>
    public List<CRMPackageDataContext> GetPackages() =>
        [
            .. PackageDataContexts
                .Values.Where(static offer => offer.TimeLeftInSeconds > 0)
                .OrderBy(static offer => (offer.TimeLeftInSeconds, offer.CRMNode.SortOrder))
                .Take(EGeneralSetting.CRMPackageButtonCount.GetNodeValue()),
        ];

    public bool HasOpenedCRMPopup(int templateId) => _openedCRMPackages.Contains(templateId);

    /// <summary>Opens an offer's popup after a tap on its button.</summary>
    public void OpenPopup(CRMPackageDataContext offer) =>
        UIManager.Instance.OpenPopupAsync<UIPopupBase>(offer.CRMNode.PopupId, popup => Show(offer, popup));

    /// <summary>Removes the offers of a package that was bought.</summary>
    public void RemoveOffersOf(PackageData package) =>
        PackageDataContexts.Values.Where(offer => offer.PackageData == package).ToList().ForEach(Remove);

    private void Enqueue(PackageQuestData quest)
    {
        if (quest.rewarded)
            _crmPackagesToUpdate.Enqueue(quest);
    }

    private void UpdateCRMPackagePurchaseData()
    {
        if (_updateLocks > 0 || _crmPackagesToUpdate.Count == 0)
            return;
        var quest = _crmPackagesToUpdate.Dequeue();
        if (Tables.PackageCRM.GetDataNodeByIndex(quest.questTemplateId) is { } row && Packages.GetPackageData(row.PackageId) is { } package)
            Check(quest, new CRMPackageDataContext(package, row, quest.achieveTime), Disposables.Token).Forget();
    }

    private async Task Check(PackageQuestData quest, CRMPackageDataContext offer, CancellationToken token)
    {
        using var held = LockUpdate();
        var reply = await NetworkManager.Instance.Send<SC_PACKAGE_PURCHASE_DATA>(
            new CS_PACKAGE_PURCHASE_DATA { templateIds = [offer.TemplateId] }
        );
        token.ThrowIfCancellationRequested();
        if (reply is null)
        {
            _crmPackagesToUpdate.Enqueue(quest);
            await Wait.RealSeconds(RetrySeconds, token);
        }
        else if (reply.purchaseDataList.Count == 0 && offer.TimeLeftInSeconds > 0)
            Add(offer);
    }

    private void Add(CRMPackageDataContext offer)
    {
        if (!PackageDataContexts.TryAdd(offer.CRMTemplateId, offer))
            return;
        Disposables.Run(token => RemoveWhenOver(offer, token));
        OnCRMPackageDataUpdated.Raise();
        if (offer.GetPackageReddot() > 0)
            LatentPopupOpenManager.Instance.RegisterLatentPopup(
                LatentPopupOpenManager.ELatentPopupPriority.CRM,
                new CRMLatentPopupData(offer)
            );
    }

    private void Show(CRMPackageDataContext offer, UIPopupBase popup)
    {
        _openedCRMPackages.Add(offer.CRMTemplateId);
        (popup as UICRMPackagePopup)?.SetData(offer);
    }

    // Removes the offer when its time is up by the server's clock: the device's timers stand still while it sleeps.
    private async Task RemoveWhenOver(CRMPackageDataContext offer, CancellationToken token)
    {
        await Wait.Until(() => offer.TimeLeftInSeconds == 0, token);
        Remove(offer);
    }

    private void Remove(CRMPackageDataContext offer)
    {
        if (PackageDataContexts.Remove(offer.CRMTemplateId))
            OnCRMPackageDataUpdated.Raise();
    }
}
