using Engine;
using NetworkMessage;
using R3;

namespace Verdanth;

/// <summary>
/// Turns rewarded package quests into offers, once the server has said that their package is not bought. An offer's popup opens once by
/// itself. Its contexts go by the offer's template id, not the package's.
/// </summary>
public sealed class CRMPackageProcessor : PackageProcessor<CRMPackageDataContext>
{
    private const double RetrySeconds = 10;

    // Whoever looks on for less may be reading, or watching his troops.
    private const double QuietSeconds = 25;

    private sealed class CRMLatentPopupData(CRMPackageDataContext offer) : LatentPopupOpenManager.LatentPopupData
    {
        private readonly QuietMoment _moment = new(QuietSeconds);

        // A window has closed or the game has begun, and the player has touched neither city nor map since: he is in the middle of nothing.
        private bool _isBetween;

        public override bool IsOver =>
            Packages.CRM.HasOpenedCRMPopup(offer.CRMTemplateId) || !Packages.CRM.PackageDataContexts.ContainsKey(offer.CRMTemplateId);

        public override bool CanOpenPopup()
        {
            if (!QuietMoment.IsScreenFree)
                _isBetween = true;
            else if (NewInputManager.Instance.PrimaryTouchDown)
                _isBetween = false;
            return _moment.HasCome()
                && _isBetween
                && UISceneManager.Instance.IsCurrentSceneReady()
                && UISceneManager.Instance.CurrentScene!.Node.ShowCRMPackagePopup;
        }

        public override string GetPopupId() => offer.CRMNode.PopupId;

        public override void Initialize(UIPopupBase popup) => Packages.CRM.Show(offer, popup);
    }

    private readonly Queue<PackageQuestData> _crmPackagesToUpdate = [];
    private readonly HashSet<int> _openedCRMPackages = [];
    private int _updateLocks;

    /// <summary>An offer has come, or has been bought, or is over.</summary>
    public Signal OnCRMPackageDataUpdated { get; } = new();

    public override void Initialize()
    {
        Packages.PackageQuests.OnPackageQuestInitialized.Listen(Disposables, Enqueue);
        Packages.PackageQuests.OnPackageQuestUpdated.Listen(Disposables, update => Enqueue(update.Current));
    }

    public override void PostLoginInitialize() =>
        UpdateManager.Instance.AddLateUpdateListener(UpdateCRMPackagePurchaseData).EndWith(Disposables);

    /// <summary>No new offer is looked at until the token is disposed.</summary>
    public IDisposable LockUpdate()
    {
        _updateLocks++;
        return Disposable.Create(() => _updateLocks--);
    }

    /// <summary>Those that have a button on the main screen, the one that ends soonest first.</summary>
    public List<CRMPackageDataContext> GetPackages() =>
        [
            .. PackageDataContexts
                .Values.Where(static offer => offer.TimeLeftInSeconds > 0)
                .OrderBy(static offer => (offer.TimeLeftInSeconds, offer.CRMNode.SortOrder))
                .Take(EGeneralSetting.CRMPackageButtonCount.GetNodeValue()),
        ];

    public bool HasOpenedCRMPopup(int templateId) => _openedCRMPackages.Contains(templateId);

    /// <summary>The player has asked for the offer.</summary>
    public void OpenPopup(CRMPackageDataContext offer) =>
        UIManager.Instance.OpenPopupAsync<UIPopupBase>(offer.CRMNode.PopupId, popup => Show(offer, popup));

    /// <summary>The package has been bought.</summary>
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

    // By the server's clock: the device's timers stand still while it sleeps.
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
