using System.Numerics;

namespace Verdanth;

/// <summary>The screen of an adventure's stage. This file has the preparation, `UIAdventureInStageScene.Fight.cs` the fight.</summary>
public sealed partial class UIAdventureInStageScene : UIScene
{
    [Required]
    private UIBaseItemList _spotTouchRoot,
        _enemyTroopList,
        _mySlotList;

    [Required]
    private SceneObject _preparing,
        _difficultyRoot,
        _troopInfoPlace,
        _simplicationObj;

    [Required]
    private UIORVEKButton _startBtn;

    [Required]
    private Label _enemyTroopCntTxt,
        _myTroopCntTxt,
        _stageNumber;

    [Required]
    private UIAdventureMissionInfo _missionInfo;

    [Required]
    private UIAdventureTroopInfo _troopInfo;

    [Required]
    private UIAdventureVersus _versus;

    // All lists, texts and buttons around the field. They are hidden while a picture covers the whole field.
    [Required]
    private AlphaGroup _hud;

    [Required]
    private UIAdventureStageResult _resultUI;

    private Map<DifficultyPowerHelper.EExpectedDifficulty, SceneObject> _switcherDifiiculty = [];
    private readonly Lifetime _stateDisposables = new();
    private AdventureFieldStateMachine _field = null!;

    // Whether the player has changed the placed troops since the preparation began.
    private bool _isLineUpChanged;

    private AdventureFieldContext Stage => _field.Stage;

    /// <summary>The position on the screen of the upper left corner of the window that describes an enemy.</summary>
    public Vector2 TroopInfoCorner
    {
        get
        {
            var place = _troopInfoPlace.MakeRect().OnScreen;
            return new Vector2(place.X, place.Top);
        }
    }

    private EAdventureFieldState FieldState => _field.GetCurrState();

    public override void Back()
    {
        if (AdventureFieldStateMachine.Current is not { } field)
            return;
        if (field.GetCurrState() == EAdventureFieldState.Result)
        {
            AdventureFieldStateMachine.Leave();
            return;
        }
        if (field.GetCurrState() == EAdventureFieldState.Prepare && !_isLineUpChanged)
        {
            field.GiveUp().Forget();
            return;
        }
        UIManager.Instance.OpenPopupAsync<UIPopupBase>(
            "UIAdventureStageGiveupPopup",
            popup =>
            {
                if (field.GetCurrState() == EAdventureFieldState.Prepare)
                {
                    popup.OverrideTitle = StringUtil.FormatUI("Adventure_LeaveTitle");
                    popup.OverrideDesc = StringUtil.FormatUI("Adventure_LeaveText");
                }
                popup.SubscribeButtonEvents(_ => field.GiveUp().Forget());
            }
        );
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        if (AdventureFieldStateMachine.Current is not { } field)
            return;
        _field = field;
        field.OnStateChanged.Listen(_disposables, OnStateChanged);
        field.OnTroopDataUpdatedFromServer.Listen(_disposables, OnTroopFromServer);
        _startBtn.OnClickWithStateAddListenerSafe(OnStartClicked).EndWith(_disposables);
        var troops = TroopManager.Instance;
        troops.OnTroopSelected.AddListener(troop => OnSelectEnemyTroop(troop, true)).EndWith(_disposables);
        troops.OnTroopDeselected.AddListener(troop => OnSelectEnemyTroop(troop, false)).EndWith(_disposables);
        troops.OnTroopGrabbed.AddListener(troop => IconOf(troop)?.Select(true)).EndWith(_disposables);
        troops.OnTroopGrabReleased.AddListener(troop => IconOf(troop)?.Select(false)).EndWith(_disposables);
        Fingers.Pressed.Listen(_disposables, _ => _isEarlyDrag = _versus.Owner.Active);
        Fingers.Released.Listen(_disposables, TakeEarlyDrag);
        Options.SubscribeSimplificationUIActivator(isOn => _simplicationObj.Active = isOn).EndWith(_disposables);
        OnStateChanged(FieldState);
    }

    protected override void HandleRelease()
    {
        base.HandleRelease();
        _stateDisposables.Clear();
    }

    protected override void OnFrame()
    {
        // When the window's shape has changed, panels may cover the slots, so the camera is placed again. Once the fight is over, the
        // camera may already have left the stage.
        if (Screen.ScreenChanged && FieldState != EAdventureFieldState.Result)
            Stage.PlaceCamera();
        LetBossBarFollow();
        FollowFight();
        ShowDrag();
    }

    private void OnStateChanged(EAdventureFieldState state)
    {
        _stateDisposables.Clear();
        _preparing.Active = state == EAdventureFieldState.Prepare;
        _troopInfo.Owner.Active = false;
        Action enter = state switch
        {
            EAdventureFieldState.Prepare => OnPrepareState,
            EAdventureFieldState.Ready => OnReadyState,
            EAdventureFieldState.Ingame => OnInGameState,
            _ => OnResultState,
        };
        enter();
    }

    private void OnPrepareState()
    {
        PlayAnim("UIHUDOn").Forget();
        _firstOrder = null;
        _resultUI.Owner.Active = false;
        _timerRoot.Active = false;
        _bossRoot.Active = false;
        _myTroopList.RemoveItemAll();
        _stageNumber.Text = StringUtil.FormatUI("Adventure_InStage_StageNumber", Stage.Area.Chapter.ChapterNumber, Stage.Area.AreaNumber);
        _missionInfo.Show(Stage.Area);
        var enemies = Stage.Enemies.Slots;
        _enemyTroopList.AddOrUpdateItems<UIAdventureEnemyListItem>(enemies.Count, (i, item) => item.SetData(enemies[i]));
        _enemyTroopCntTxt.Text = $"{enemies.Count} / {enemies.Count}";
        var usable = Stage.MyTroops.UsableSlots.ToList();
        _spotTouchRoot.AddOrUpdateItems<UIAdventureSpotTouchButton>(usable.Count, (i, spot) => spot.SetData(Stage.MyTroops, usable[i]));
        _isLineUpChanged = false;
        Stage.MyTroops.OnSettingChanged.Listen(_stateDisposables, OnLineUpChanged);
        MySoldierContextManager.Instance.StatisticSoldierInfos.OnUpdated.Listen(_stateDisposables, Stage.MyTroops.Refill);
        UpdateMySlots();
    }

    private void OnLineUpChanged()
    {
        _isLineUpChanged = true;
        UpdateMySlots();
    }

    private void UpdateMySlots()
    {
        var mine = Stage.MyTroops;
        var usable = mine.UsableSlots.ToList();
        var next = mine.NextSlot;
        // In the order in which the slots lie on the field, from the top down.
        var rows = usable.OrderByDescending(static slot => slot.Position.Y).ToList();
        _mySlotList.AddOrUpdateItems<UIAdventureMyListItem>(
            mine.Slots.Count,
            (i, item) => item.SetData(mine, rows.ElementAtOrDefault(i), isNext: i < rows.Count && rows[i] == next)
        );
        var organized = mine.OrganizedSlots.ToList();
        _myTroopCntTxt.Text = $"{organized.Count} / {usable.Count}";
        _startBtn.State = organized.Count > 0 ? EUIButtonState.Normal : EUIButtonState.Dimmed;
        _difficultyRoot.Active = organized.Count > 0;
        if (organized.Count > 0)
            _switcherDifiiculty.ShowOnly(RateDifficulty(organized));
    }

    // Returns the result to expect when the placed troops attack first, and don't wait for the enemies. With `Defeat` they lose, with
    // `Victory` at least half of their soldiers survive.
    private DifficultyPowerHelper.EExpectedDifficulty RateDifficulty(List<TroopSlot> organized)
    {
        var enemies = Stage.Enemies.Soldiers;
        return DifficultyPowerHelper.GetAdventureDifficulty(
            DifficultyPowerHelper.CalcSidePower(organized.Select(PowerOf)),
            DifficultyPowerHelper.CalcSidePower(Stage.Enemies.Powers)
        );

        double PowerOf(TroopSlot slot)
        {
            var troop = slot.FieldObjectTroop;
            var soldiers = DifficultyPowerHelper.AliveOf(troop?.Soldiers);
            return DifficultyPowerHelper.GetEdge(soldiers, troop?.GetPrimaryCommanderData(), troop?.GetSecondaryCommanderData())
                * DifficultyPowerHelper.PowerAgainst(soldiers, enemies);
        }
    }

    private void OnStartClicked(EUIButtonState state)
    {
        if (state != EUIButtonState.Normal)
            UIToastManager.Instance.ShowToast("Expedition_InStage_Unable_Start");
        else if (Stage.MyTroops.RemoveOversized())
            UIToastManager.Instance.ShowToast("Overtroop_Unit");
        else
            _stateDisposables.Run(BeginFight);
    }

    // Covers the field and sends the troops to the server. From its reply until the fight begins, the field under the cover is empty.
    private async Task BeginFight(CancellationToken token)
    {
        await _versus.Cover(Stage).WaitAsync(token);
        await _field.PreparationComplete();
        if (FieldState == EAdventureFieldState.Prepare)
            _versus.Uncover().Forget();
    }

    // Highlights an enemy in the list. The panel that describes the enemy opens only when the player has tapped the enemy in the list: a
    // tap on the field opens a window instead.
    private void OnSelectEnemyTroop(FieldObjectTroop troop, bool isSelected)
    {
        if (troop is not FieldObjectNpcTroop enemy)
            return;
        _enemyTroopList.ForEach<UIAdventureEnemyListItem>(item => item.OnSelectEvent(isSelected && item.Slot.ObjectId == enemy.ObjectId));
        _troopInfo.Owner.Active = isSelected && enemy.IsSelectFromSlot && FieldState == EAdventureFieldState.Prepare;
        if (_troopInfo.Owner.Active)
            _troopInfo.SetData(enemy);
    }
}
