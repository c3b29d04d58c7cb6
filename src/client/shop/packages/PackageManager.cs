using DataCenter;
using PackageRow = DataCenter.Package.DataNode;

namespace Verdanth;

/// <summary>
/// Owns what the client knows of packages, and the five processors that make pages and offers of them. Every purchase and every request of
/// a page goes through here.
/// </summary>
public sealed partial class PackageManager : VanillaSingleton<PackageManager>
{
    private const double SecondsBetweenRewards = 0.5;

    private readonly Dictionary<int, PackageData> _packageDatas = [];
    private readonly HashSet<ERequestLockReason> _requestLock = [];
    private Task<bool>? _shopDataRequest;

    public VipPackageProcessor Vip { get; } = new();
    public ShopPackageProcessor Shop { get; } = new();
    public SpecialPackageProcessor Special { get; } = new();
    public CRMPackageProcessor CRM { get; } = new();
    public DailyGodPackageProcessor DailyGod { get; } = new();
    public PackageQuests PackageQuests { get; } = new();
    public GrowthFundQuests GrowthFundQuests { get; } = new();

    private PackageProcessorBase[] Processors => [Vip, Shop, Special, CRM, DailyGod];

    private static NetworkManager Net => NetworkManager.Instance;

    public override void Start()
    {
        base.Start();
        Processors.ForEach(static processor => processor.Initialize());
        TimeUtil.OnDayHasPassed.Subscribe(Disposables, _ => OnNextDate());
    }

    public override void Restart()
    {
        Processors.ForEach(static processor => processor.Dispose());
        base.Restart();
    }

    public void EndLogIn()
    {
        Processors.ForEach(static processor => processor.PostLoginInitialize());
        PurchaseRestore();
    }

    public bool HasRequestLock(ERequestLockReason reason) => _requestLock.Contains(reason);

    /// <summary>Returns null for an id that no row has.</summary>
    public PackageData? GetPackageData(int templateId) =>
        DataContext.Tables.Package.GetDataNodeByIndex(templateId) is { } row ? GetPackageData(row) : null;

    /// <summary>Returns the package with this id. If no row has the id, logs an error and returns null.</summary>
    public PackageData? GetPackageData(string id)
    {
        if (DataContext.Tables.Package.GetDataNode(id) is { } row)
            return GetPackageData(row);
        Log.Error($"The package '{id}' has no row, and is left out.");
        return null;
    }

    /// <summary>
    /// Returns the pages in the order of the shop's tabs: special pages, the shop's own, the page "Commander of the Day", and growth funds last.
    /// </summary>
    public List<PackagePageDataBase> GetPackagePages()
    {
        List<PackagePageDataBase> pages = [.. Special.GetOpenedPages(), .. Shop.Pages];
        if (DailyGod.PageData is { } god)
            pages.Add(god);
        return [.. pages.OrderBy(static page => page is GrowthFundPageData)];
    }

    /// <summary>Requests the shop's pages, and returns true once they have come. Calls during an open request wait for that one.</summary>
    public Task<bool> RequestPackageShopData()
    {
        if (!HasRequestLock(ERequestLockReason.SyncPackageStore))
            _shopDataRequest = Locked(ERequestLockReason.SyncPackageStore, SendShopDataRequest);
        return _shopDataRequest!;
    }

    /// <summary>Requests today's god. Returns false when the server refuses or doesn't reply.</summary>
    public Task<bool> RequestDailyGodData(bool isAutomatic = false) =>
        Locked(
            ERequestLockReason.DailyGod,
            async () =>
                await Net.Send<SC_PACKAGE_DAILY_GOD_ENTER_PAGE>(new CS_PACKAGE_DAILY_GOD_ENTER_PAGE(), isAutomatic: isAutomatic)
                    is { result: EResultCS.Success }
        );

    /// <summary>Claims today's free rewards, which fly from the button.</summary>
    public async Task RequestDailyGodFreeRewards(SceneObject button)
    {
        var reply = await Net.Send<SC_PACKAGE_DAILY_GOD_DAILY_FREE_REWARD>(new CS_PACKAGE_DAILY_GOD_DAILY_FREE_REWARD());
        if (reply?.result != EResultCS.Success)
            return;
        DailyGod.PageData?.UpdateLastDailyFreeRewardTime(reply.lastDailyFreeRewardTime);
        SoundEventContainer.Play("quest_chest");
        foreach (var reward in DataContext.Tables.PackageDailyGod.SettingNode.DailyFreeRewardList)
            PlayTrailEffect(button, reward);
    }

    /// <summary>Exchanges the player's mileage points for as many rewards as they pay for. Each reward flies from the button.</summary>
    public async Task RequestDailyGodMileageRewards(SceneObject button)
    {
        if (DailyGod.PageData is not { } page)
            return;
        var count = page.GetObtainableMileageRewardCount();
        var reply = await Net.Send<SC_PACKAGE_DAILY_GOD_MILEAGE_REWARD>(new CS_PACKAGE_DAILY_GOD_MILEAGE_REWARD());
        if (reply?.result != EResultCS.Success || page.DailyGodNode?.MileageRewardNode is not { } reward)
            return;
        page.TellUpdated();
        SoundEventContainer.Play("quest_chest");
        for (var i = 0; i < count && button.IsAlive(); i++)
        {
            PlayTrailEffect(button, reward);
            await Wait.Seconds(SecondsBetweenRewards, Disposables.Token);
        }
    }

    public void ObtainSubscriptionPackage(SubscriptionPackageDataContext subscription) =>
        Net.SendToServer(new CS_RECIEVE_SUBSCRIBE_PACKAGE_DAILY_REWARD { packageTemplateId = subscription.TemplateId });

    /// <summary>Opens the box of a subscription that was bought, which begins or lengthens the subscription.</summary>
    public async Task OpenSubscriptionPackage(SubscriptionPackageDataContext subscription)
    {
        if (await subscription.PackageData.UseOwnedBox())
            await RequestPackageShopData();
    }

    public async Task ObtainSequenceQuestRewards(SequenceQuestPageData page)
    {
        if (page.GetCurrentQuest() is not { } quest)
            return;
        var rewards = PackageHelper.ToPlayersParams(quest.RewardList, CommanderManager.Instance.IsExistCommander);
        var request = new CS_SEQUENCE_QUEST_RECEIVE_REWARD { sequenceTId = page.TemplateId, questTId = quest.TemplateId };
        if (await Net.Send<SC_SEQUENCE_QUEST_RECEIVE_REWARD>(request) is not { result: EResultCS.Success })
            return;
        foreach (var newcomer in rewards.Where(static one => one.Type == EStuffType.Commander))
            await UIPubScene.ShowNewCommanderSceneOnly(newcomer.Id);
        UIRewardSystem.Instance.ShowToast(rewards.Where(static one => one.Type != EStuffType.Commander));
    }

    /// <summary>Runs `takeAll`, unless a fund's rewards are still being taken.</summary>
    public void TakeGrowthFundRewards(Func<Task<bool>> takeAll) => Locked(ERequestLockReason.GrowthFund, takeAll).Forget();

    private PackageData GetPackageData(PackageRow row)
    {
        if (_packageDatas.TryGetValue(row.TemplateId, out var known))
            return known;
        var package = new PackageData(row);
        _packageDatas.Add(row.TemplateId, package);
        FetchPrice(package).Forget();
        return package;
    }

    private void OnNextDate()
    {
        Processors.ForEach(static processor => processor.OnNextDate());
        ReddotManager.Instance.Refresh(ReddotTagHelper.PackageReddotTag);
    }

    private static async Task<bool> SendShopDataRequest()
    {
        var pages = Net.Send<SC_PACKAGE_STORE_DATA>(new CS_PACKAGE_STORE_DATA());
        Net.SendToServer(new CS_SUBSCRIBE_PACKAGE_DAILY_REWARD_DATA());
        return await pages is not null;
    }

    // Runs the work while it holds the lock for this reason. Returns false without running it when the lock is taken.
    private async Task<bool> Locked(ERequestLockReason reason, Func<Task<bool>> work)
    {
        if (!_requestLock.Add(reason))
            return false;
        try
        {
            return await work();
        }
        finally
        {
            _requestLock.Remove(reason);
        }
    }

    private static void PlayTrailEffect(SceneObject from, IStuff stuff) =>
        TrailEffectManager.Instance.TrailOnStuffAcquire(
            from,
            stuff.StuffType,
            StuffUtil.GetTemplateIdFromId(stuff.StuffType, stuff.StuffId),
            stuff.StuffAmount
        );
}
