using DataCenter;

namespace Verdanth;

/// <summary>The pub's screen, on which the player opens chests and sees what was in them.</summary>
public sealed class UIPubScene : UIScene
{
    private const string OddsPage = "/pub/odds";
    private const string HideReason = "NewCommander";

    // The longest pause between two rewards after the player has tapped to speed them up.
    private const double HurriedSeconds = 0.06;

    private readonly List<UIPubChest> _chests = [];

    [Required]
    private UIBaseItemList _chestItemList,
        _rewardItemList;

    [Required]
    private UIPubChest _rewardChest;

    [Required]
    private SceneObject _rewardRootObject;

    // `_stage` is where a rare card is shown alone, `_mouth` the open chest's opening on the screen, from which the cards fly.
    [Required]
    private SceneObject _stage,
        _mouth;

    // The lights behind a card that is shown alone, in the colour of its rarity.
    private List<Picture> _stageLights = [];
    private List<SceneObject> _boxRootObject = [];

    // The buttons, which are hidden from the opening of a chest until all of its rewards have been shown.
    private List<SceneObject> _buttonLayoutObject = [];
    private UIORVEKButton? _confirmButton,
        _pubProbInfo;
    private Template? _rewardItemTemplate,
        _rewardCommanderTemplate;
    private UIPubMileage? _rewardMilleage;

    // Says that the packages of resources are in the bag. The main screen counts them only once they are opened.
    private SceneObject? _bagNotice;

    // The most cards in one row. More cards stand in two rows, and are smaller.
    private int _mostCards = 6;
    private float _scaleInTwoRows = 0.78f;

    private PubScene3DFullBehaviour? _pubSceneBehaviour;
    private bool _boxShow,
        _isHurried;

    /// <summary>The seconds before the first card flies out of a chest.</summary>
    public float SingleOpenRewardDelayTime;

    /// <summary>The seconds from one card to the next.</summary>
    public float SingleOpenRewardIntervalTime;

    /// <summary>The seconds for which a rare card is shown alone.</summary>
    public float SingleOpenRewardNewCommanderSceneDelayTime;

    /// <summary>The chests, from left to right.</summary>
    public IReadOnlyList<UIPubChest> Chests => _chests;

    /// <summary>
    /// True from the request to open a chest until its rewards have been shown. Until then the player can't buy another one or leave the
    /// pub.
    /// </summary>
    public bool IsOpenInProgress { get; private set; }

    public override (string? Id, Action<UIBase>? BeforeInitialize) BackSceneParams => ("DefaultScene", null);

    /// <summary>
    /// Introduces a commander over whatever is shown. The task ends when the player has closed the introduction. Several introductions are
    /// shown one after another.
    /// </summary>
    public static Task ShowNewCommanderSceneOnly(string commanderId)
    {
        var pub = PubManager.Instance;
        pub.LastIntroduction = Introduce(commanderId, pub.LastIntroduction, GameStarter.CancellationTokenOnGameExit);
        return pub.LastIntroduction;
    }

    public override void Back()
    {
        if (!IsOpenInProgress)
            base.Back();
    }

    // In the tutorial both the confirm button and the back button lead home, so the player may use either.
    internal override UIORVEKButton? FindWayOutLike(UIORVEKButton button) => button == _confirmButton ? _backButton : null;

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _pubSceneBehaviour = UISceneManager.Instance.CurrentScene?.SceneBehaviour as PubScene3DFullBehaviour;
        foreach (var row in DataContext.Tables.BuildingPub.DataList.OrderBy(static row => row.Order))
            _chestItemList.AddItem<UIPubChest>(chest =>
            {
                chest.Owner.Name = $"{row.ChestType}";
                chest.SetData(row, OnClickOpen);
                _chests.Add(chest);
            });
        ActivateBoxRoot(true);
        _rewardRootObject.Active = false;
        _confirmButton?.OnClick.Listen(_disposables, OnClickedConfirm);
        _pubProbInfo?.OnClick.Listen(_disposables, ShowOdds);
        Fingers.Pressed.Listen(_disposables, _ => Hurry());
        PubManager.Instance.OnChestInfoUpdated.Listen(_disposables, UpdateChests);
        InventoryManager.Instance.OnItemChangedObservable.Subscribe(_disposables, _ => UpdateChests());
    }

    private static void ShowOdds() =>
        BWKelvarManager.Instance.ShowWeb($"{ClientData.ConfigBase.TrimEnd('/')}{OddsPage}/{LanguageManager.Instance.GetISOLanguage()}");

    private static async Task Introduce(string commanderId, Task before, CancellationToken exit)
    {
        await Wait.Until(() => before.IsCompleted, exit);
        using var loaded = new Lifetime();
        await CommanderScene3DFullBehaviour.Preload(
            DataContext.Tables.CommanderBasic.GetDataNode(commanderId),
            CommanderSceneSetting.UIType.Main,
            loaded
        );
        ThrowIfOver(exit);
        var (scenes, windows) = (UISceneManager.Instance, UIManager.Instance);
        var figure = (scenes.CurrentScene?.SceneBehaviour as CommanderScene3DFullBehaviour)?.CommanderInstance;
        UIToastManager.Instance.ClosePassing();
        using var quiet = UIToastManager.Instance.Hold();
        try
        {
            await UIManager.UntilClosed(
                windows.CreateAsync<UIPubCommanderScene>("UIPubCommanderScene", scene => scene.SetData(commanderId, Cover))
            );
        }
        finally
        {
            if (!IsExiting)
            {
                figure.OrNull()?.Reset();
                scenes.ShowCurrentUIScene(HideReason);
                windows.ShowOpenedPopups();
            }
        }

        void Cover()
        {
            figure.OrNull()?.Clear_Scene();
            scenes.HideCurrentUIScene(HideReason);
            windows.HideAllPopups();
        }
    }

    // Throws when this screen closes or the game ends. The game's end is checked too, since it may close an awaited window before it
    // cancels the screen's token.
    private static void ThrowIfOver(CancellationToken token)
    {
        if (token.IsCancellationRequested || IsExiting)
            throw new OperationCanceledException();
    }

    private void UpdateChests()
    {
        if (IsOpenInProgress)
            return;
        _chests.ForEach(static chest => chest.UpdateElements());
        _rewardChest.UpdateElements();
    }

    private void ActivateBoxRoot(bool isShown)
    {
        _boxShow = isShown;
        _boxRootObject.SetActiveSafe(isShown);
    }

    private void OnClickOpen(UIPubChest chest, long count, bool byFree, bool byGem)
    {
        if (!IsOpenInProgress && !IsClosingOrClosed && chest.Data is { } row)
            _disposables.Run(token => Open(row, count, byFree, byGem, token));
    }

    private async Task Open(DataCenter.BuildingPub.DataNode chest, long count, bool byFree, bool byGem, CancellationToken token)
    {
        var pub = PubManager.Instance;
        var owned = CommanderManager.Instance.CommanderList.Select(static one => one.Id).ToHashSet();
        var track = ContentsHelper.IsLocked(EContentsKey.GachaMileage) ? null : pub.GetMileageData(chest.ChestType);
        var pointsBefore = track is null ? 0 : UIPubMileage.PointsOf(track);
        PubManager.Purchase? purchase = null;
        using var quiet = UIToastManager.Instance.Hold();
        IsOpenInProgress = true;
        _isHurried = false;
        try
        {
            purchase = await (
                ForcedTutorialManager.Instance.Force ? pub.SendTutorial() : pub.SendBuy(chest.ChestType, count, byFree, byGem)
            );
            ThrowIfOver(token);
            if (purchase is null)
                return;
            var wasShut = _boxShow;
            ActivateBoxRoot(false);
            _buttonLayoutObject.SetActiveSafe(false);
            _rewardMilleage.SetActiveSafe(false);
            _rewardRootObject.Active = false;
            if (count == 1)
                _rewardChest.SetData(chest, OnClickOpen);
            await OpenChest(_chests.FindIndex(one => one.Data == chest) == 1, wasShut, purchase.Rewards);
            ThrowIfOver(token);
            if (count == 1)
            {
                await ShowRewardSingleOpen(purchase.Rewards, owned, token);
                await ShowStamps(track, pointsBefore);
            }
            else
                await ShowRewardManyOpen(purchase.Rewards, owned, track, pointsBefore);
            ThrowIfOver(token);
            await ShowMilleageRewardPopup(purchase.MileageRewards);
            ThrowIfOver(token);
            if (count != 1)
                ShowChests();
        }
        catch (OperationCanceledException) when (purchase is not null && !IsExiting)
        {
            // Another screen has replaced the pub, so a message lists the rewards instead.
            UIRewardSystem.Instance.ShowMessageToast(purchase.Rewards.Concat(purchase.MileageRewards));
        }
        finally
        {
            if (!token.IsCancellationRequested && !IsExiting)
                OnChestOpenComplete();
        }
    }

    // Plays the opening of a chest. When the chest is open already, from the purchase before, it only shows the new contents.
    private async Task OpenChest(bool isRight, bool wasShut, IReadOnlyList<StuffData> rewards)
    {
        if (_pubSceneBehaviour is not { } tavern)
            return;
        if (wasShut)
            await tavern.ShowRewardAnimation(isRight, rewards.Max(UIPubRewardItem.RarityOf));
        else
            tavern.ShowFilledAgain(isRight);
    }

    private async Task ShowRewardSingleOpen(IReadOnlyList<StuffData> rewards, HashSet<string> owned, CancellationToken token)
    {
        UIToastManager.Instance.ClosePassing();
        _rewardRootObject.Active = true;
        _bagNotice.SetActiveSafe(false);
        _rewardItemList.RemoveItemAll();
        PlaceCards(rewards.Count);
        List<UIPubRewardItem> cards = [];
        foreach (var reward in rewards)
            _rewardItemList.AddItem<UIPubRewardItem>(
                reward.type == EStuffType.Commander ? _rewardCommanderTemplate : _rewardItemTemplate,
                card =>
                {
                    card.SetData(reward);
                    cards.Add(card);
                }
            );

        await Pause(SingleOpenRewardDelayTime, token);
        var landing = Task.CompletedTask;
        foreach (var card in cards)
        {
            var isNew = card is UIPubRewardCommander && owned.Add(card.StuffIcon.StuffId);
            (card as UIPubRewardCommander)?.SetOwned(!isNew);
            if (isNew || card.IsRare && !_isHurried)
            {
                await landing;
                landing = await ShowByItself(card, isNew, token);
            }
            else
                landing = card.FlyOut(Mouth);
            await Pause(SingleOpenRewardIntervalTime, token);
        }
        await landing;
        _bagNotice.SetActiveSafe(UIPubRewardPopup.HasSupplies(rewards.Select(StuffUtil.ToParam)));
    }

    private System.Numerics.Vector2 Mouth => _mouth.MakeRect().ToScreen(default);

    // Shows a card alone. The inner task that it returns ends when the card has reached its place among the others.
    private async Task<Task> ShowByItself(UIPubRewardItem card, bool isNewCommander, CancellationToken token)
    {
        _stageLights.ForEach(light => light.Color = card.Light with { A = light.Color.A });
        _stage.Active = true;
        await card.Present(_stage, Mouth);
        await Pause(SingleOpenRewardNewCommanderSceneDelayTime, token);
        if (isNewCommander)
        {
            await ShowNewCommanderSceneOnly(card.StuffIcon.StuffId);
            ThrowIfOver(token);
            _isHurried = false;
        }
        var way = card.LieDown();
        _stage.Active = false;
        return way;
    }

    private async Task Pause(double seconds, CancellationToken token)
    {
        var start = GameClock.Time;
        await Wait.Until(() => GameClock.Time - start >= (_isHurried ? Math.Min(seconds, HurriedSeconds) : seconds), token);
    }

    private void Hurry()
    {
        if (!IsOpenInProgress)
            return;
        _isHurried = true;
        _pubSceneBehaviour?.Hurry();
    }

    private void PlaceCards(int count)
    {
        var inTwoRows = count > _mostCards;
        _rewardItemList.Owner.LocalScale = new System.Numerics.Vector3(inTwoRows ? _scaleInTwoRows : 1);
        if (_rewardItemList.Owner.Find<GridLayout>() is { } grid)
            grid.Columns = inTwoRows ? (count + 1) / 2 : count;
    }

    private Task ShowStamps(PubManager.MileageData? track, long pointsBefore)
    {
        if (_rewardMilleage is null || track is null || UIPubMileage.PointsOf(track) == pointsBefore)
            return Task.CompletedTask;
        _rewardMilleage.Owner.Active = true;
        _rewardMilleage.SetData(track, pointsBefore);
        return _rewardMilleage.PlayEffect();
    }

    private static Task ShowRewardManyOpen(
        IReadOnlyList<StuffData> rewards,
        HashSet<string> owned,
        PubManager.MileageData? track,
        long pointsBefore
    )
    {
        var merged = UIPubRewardPopup.Merge(rewards);
        var opening = UIManager.Instance.OpenPopupAsync<UIPubRewardPopup>(
            "UIPubRewardPopup",
            popup =>
            {
                if (track is not null)
                    popup.SetMileageData(track, pointsBefore);
                popup.SetData(merged, trailEffect: false, UIPubRewardPopup.HasDouble(merged, owned.Contains));
            }
        );
        return UIManager.UntilClosed(opening);
    }

    private static Task ShowMilleageRewardPopup(IReadOnlyList<StuffData> rewards)
    {
        if (rewards.Count == 0)
            return Task.CompletedTask;
        var opening = UIManager.Instance.OpenPopupAsync<UIPubRewardPopup>(
            "UIMileageRewardPopup",
            popup => popup.SetData(rewards.Select(StuffUtil.ToParam), trailEffect: false, collectionCommander: false)
        );
        return UIManager.UntilClosed(opening);
    }

    private void OnChestOpenComplete()
    {
        IsOpenInProgress = false;
        _buttonLayoutObject.SetActiveSafe(true);
        // In the tutorial no other chest can be opened yet, so none is offered.
        if (ForcedTutorialManager.IsLeading)
            _rewardChest.Owner.Active = false;
        UpdateChests();
    }

    // Returns to the chests. In the tutorial it leaves the pub instead, since no other chest can be opened yet.
    private void OnClickedConfirm()
    {
        if (IsOpenInProgress)
            return;
        if (ForcedTutorialManager.IsLeading)
            Back();
        else
            ShowChests();
    }

    private void ShowChests()
    {
        ActivateBoxRoot(true);
        _rewardRootObject.Active = false;
        _rewardItemList.RemoveItemAll();
        _pubSceneBehaviour?.SetToDefault();
        PlayAnim("In").Forget();
    }
}
