using System.Numerics;

namespace Verdanth;

public sealed partial class UIAdventureInStageScene
{
    [Required]
    private UIBaseItemList _myTroopList;

    [Required]
    private SceneObject _timerRoot,
        _bossRoot,
        _readyAnimObj;

    [Required]
    private UIORVEKText _challengeTimer;

    [Required]
    private Slider _bossHpSlider,
        _bossHpBackSlider;

    [Required]
    private Picture _bossPortrait;

    // The animation of the words "Ready" and "Start". When it has ended and all images are loaded, the server is asked to begin the fight.
    [Required]
    private TweenPlayer _startAnimLastTween;

    private float _bossHpBarDecreaseSpeed = 3;

    /// <summary>The width of the panels at the left and the right of the screen, in canvas units.</summary>
    public const float BesidePanels = 256;

    // The camera keeps the fight clear of what covers the screen's top and bottom. These heights are in canvas units.
    private const float ClockHeight = 106;
    private const float BossBarHeight = 74;
    private const float BottomMargin = 24;

    // The room that the camera leaves for portraits on each side of the fighters, in canvas units.
    private const float PortraitWidth = 96;

    // The camera's least and greatest distance in a fight, as fractions of the distance from which it shows the whole stage.
    private const float LeastDistancePart = 0.6f;
    private const float GreatestDistancePart = 1.2f;

    // How fast the camera follows the fight: per second, it covers this many times its present distance to the fight.
    private const float FollowPartPerSecond = 1.5f;

    // True for a drag that began before the fight, while the picture of both sides covered the field.
    private bool _isEarlyDrag;

    // The attack that the player ordered by a drag before the fight. It is sent as soon as the fight has begun.
    private (TroopSlot Troop, TroopSlot Enemy)? _firstOrder;

    // The camera doesn't move for this long after a touch, or it would move the troops away from the player's finger.
    private const double RestSeconds = 20;

    // While some fighter is out of sight, the camera moves again this long after a touch.
    private const double OutOfSightRestSeconds = 4;

    // Seconds of the fight before a hand shows how to send a troop. Players who know it have sent one by then.
    private const double HintDelaySeconds = 1.5;

    private void LetBossBarFollow()
    {
        if (_bossRoot.Active)
            _bossHpBackSlider.Value = double.Lerp(
                _bossHpBackSlider.Value,
                _bossHpSlider.Value,
                MathF.Min(1, TimeUtil.DeltaTime * _bossHpBarDecreaseSpeed)
            );
    }

    // Moves the camera as near to the undefeated troops as it can be with all of them in sight. Waits for some time after each touch.
    private void FollowFight()
    {
        var (unit, hand) = (UIManager.Instance.RootCanvas.Scale, Fingers.First);
        if (FieldState != EAdventureFieldState.Ingame || hand.IsDown || Lens.Main is not { } lens || FindFighters(lens) is not { } fighters)
            return;
        // The boss's bar is removed with the boss.
        var foot = _bossRoot.Active ? BossBarHeight : BottomMargin;
        var clear = Area.Between(new Vector2(BesidePanels, foot) * unit, Screen.Size - new Vector2(BesidePanels, ClockHeight) * unit);
        var portraits = PortraitWidth * unit;
        var isInSight = clear.Grown(portraits).Contains(fighters.Min) && clear.Grown(portraits).Contains(fighters.Max);
        if (GameClock.RealTime - hand.Time < (isInSight ? RestSeconds : OutOfSightRestSeconds))
            return;
        var seen = fighters with { X = fighters.X - portraits, Width = fighters.Width + 2 * portraits };
        var camera = CameraManager.Instance;
        var room = MathF.Min(clear.Width / seen.Width, clear.Height / seen.Height);
        var distance = Math.Clamp(
            camera.DistanceFromViewPoint / room,
            LeastDistancePart * Stage.CameraDistance,
            GreatestDistancePart * Stage.CameraDistance
        );
        var way = camera.ScreenToFieldPoint(seen.Centre) - camera.ScreenToFieldPoint(clear.Centre);
        var step = MathF.Min(1, FollowPartPerSecond * TimeUtil.DeltaTime);
        camera.ViewPointOnField += MathUtil.SwizzleXY(way) * step;
        camera.DistanceFromViewPoint = float.Lerp(camera.DistanceFromViewPoint, distance, step);
    }

    // Returns the area of the screen that the undefeated troops cover; null when there are none.
    private static Area? FindFighters(Lens lens)
    {
        Area? seen = null;
        foreach (var view in FieldObjectManager.Instance.Views)
        {
            if (view is not Troop { FieldObjectData.IsDefeated: false } troop || troop.FindCover(lens) is not { } cover)
                continue;
            seen = seen is { } others ? Area.Between(Vector2.Min(others.Min, cover.Min), Vector2.Max(others.Max, cover.Max)) : cover;
        }
        return seen;
    }

    // Shows a moving hand that explains how to send a troop, until the player has sent one in this fight.
    private void ShowDrag()
    {
        if (
            FieldState == EAdventureFieldState.Ingame
            && !Stage.HasGivenOrders
            && (TimeUtil.Now - Stage.StartTime).TotalSeconds > HintDelaySeconds
            && !Fingers.First.IsDown
            && !IndicatorManager.Instance.IsFocusing
            && FindCharge() is not null
        )
            IndicatorManager.Instance.FocusDrag(FindCharge);
    }

    // Returns the start and the end of the path of the hand that shows how to attack: from one of the player's idle troops to the last
    // undefeated enemy of the list. Null when no troop is idle, while a window is open, and while clouds close as the player leaves.
    private (Vector2 From, Vector2 To)? FindCharge()
    {
        if (UIManager.Instance.GetLastOpenedPopup() is not null || UISceneManager.Instance.IsSceneChanging)
            return null;
        var waiting = Stage.MyTroops.Slots.Find(static slot => slot.FieldObjectTroop is { CurrentTroopState: TroopState.Holding });
        var enemy = Stage.Enemies.Slots.FindLast(static slot => slot.FieldObjectTroop is { IsDefeated: false, CurrentSoldierCount: > 0 });
        return waiting?.FieldObjectTroop is { } mine && enemy?.FieldObjectTroop is { } target
            ? (mine.GetWorldPosition(), target.GetWorldPosition())
            : null;
    }

    private void TakeEarlyDrag(Finger finger)
    {
        if (!_isEarlyDrag || Vector2.Distance(finger.Start, finger.Point) < Fingers.DragDistance)
            return;
        var (from, to) = (FindSlot(finger.Start), FindSlot(finger.Point));
        if (from.Enemy is not null || to.Enemy is null)
            return;
        _firstOrder = (from, to);
        GiveFirstOrder();
    }

    private TroopSlot FindSlot(Vector2 screenPoint)
    {
        var place = MathUtil.SwizzleXY(CameraManager.Instance.ScreenToFieldPoint(screenPoint));
        return Stage.MyTroops.OrganizedSlots.Concat(Stage.Enemies.Slots).MinBy(slot => Vector2.Distance(slot.Position, place))!;
    }

    private void GiveFirstOrder()
    {
        if (
            FieldState != EAdventureFieldState.Ingame
            || _firstOrder is not var (mine, enemy)
            || mine.FieldObjectTroop is not { } troop
            || enemy.FieldObjectTroop is not { } target
        )
            return;
        _firstOrder = null;
        troop.RequestMove(target);
    }

    private void OnReadyState()
    {
        UIManager.Instance.CloseLayerPopup();
        _hud.Alpha = 0;
        _enemyTroopList.RemoveItemAll();
        _mySlotList.RemoveItemAll();
        _timerRoot.Active = true;
        _challengeTimer.SetTime(TimeSpan.FromSeconds(Stage.Area.Row.BattleLimitSec));
        if (Stage.Enemies.Boss is { } boss)
        {
            _bossRoot.Active = true;
            (_bossHpSlider.Value, _bossHpBackSlider.Value) = (1, 1);
            _bossPortrait.Sprite = TroopFaces.OfCommander(NPCTroopsSettingData.LeaderOf(boss));
        }
        _readyAnimObj.Active = true;
        _stateDisposables.OnEnd(() => _readyAnimObj.Active = false);
        SoundManager.Instance.PlaySound("march_start");
        _stateDisposables.Run(async token =>
        {
            var (signal, patience) = (_startAnimLastTween.Play(), new ScenePatience());
            await Wait.Until(() => (!ArePicturesComing() || patience.IsOver) && signal.IsCompleted, token);
            _field.LoadComplete();
        });
    }

    // Requests all images that are seen when the fight begins. Returns whether any are still loading.
    private bool ArePicturesComing()
    {
        _versus.ExpectFighters();
        foreach (var enemy in Stage.Enemies.Slots)
            Assets.Expect(FieldSprites.Get(Stage.Enemies.MarkOf(enemy.ObjectId)));
        foreach (var picture in _hud.FindAllBelow<Picture>())
            Assets.Expect(picture.Sprite);
        return Assets.HurryExpected();
    }

    private void OnInGameState()
    {
        _hud.Alpha = 1;
        _versus.Uncover().Forget();
        _challengeTimer.SetTime(Stage.StartTime.AddSeconds(Stage.Area.Row.BattleLimitSec));
        _missionInfo.Run(Stage, _stateDisposables);
        TroopManager.Instance.OnTroopDespawned.AddListener(OnTroopGone).EndWith(_stateDisposables);
    }

    private void OnTroopFromServer(TroopSlot slot)
    {
        if (slot.FieldObjectTroop is not { } troop)
            return;
        if (slot.Enemy is null)
            _myTroopList.InsertItem<UITroopIcon>(
                _myTroopList.GetItems<UITroopIcon>().Count(icon => icon.FieldObjectTroop?.Position.Y > troop.Position.Y),
                icon =>
                {
                    icon.SetTroop(troop);
                    icon.OnTapped.Listen(_stateDisposables, tap => OnClickedMyTroopInGame(tap.Count, slot));
                }
            );
        else
            _enemyTroopList.AddItem<UIAdventureEnemyListItem>(item => item.SetData(slot));
        if (slot == Stage.Enemies.Boss)
            troop.OnSoldiersChanged.Listen(
                _stateDisposables,
                _ => _bossHpSlider.Value = (float)troop.CurrentSoldierCount / Math.Max(1, troop.TotalSoldierCount)
            );
        // The numbers of troops are updated when soldiers fall: a defeated troop leaves the field only later, the last one even after the
        // result.
        troop.OnSoldiersChanged.Listen(_stateDisposables, _ => UpdateTroopCounts());
        UpdateTroopCounts();
        GiveFirstOrder();
    }

    private void OnTroopGone(FieldObjectTroop troop)
    {
        if (troop.ObjectId == Stage.Enemies.Boss?.ObjectId)
            _bossRoot.Active = false;
        IconOf(troop)?.ShowFallen();
        UpdateTroopCounts();
    }

    private void UpdateTroopCounts()
    {
        _myTroopCntTxt.Text = Standing([.. Stage.MyTroops.OrganizedSlots]);
        _enemyTroopCntTxt.Text = Standing(Stage.Enemies.Slots);

        string Standing(List<TroopSlot> side) =>
            $"{side.Count(static slot => slot.FieldObjectTroop is { CurrentSoldierCount: > 0 })} / {side.Count}";
    }

    private UITroopIcon? IconOf(FieldObjectTroop troop) => _myTroopList.FindItem<UITroopIcon>(icon => icon.FieldObjectTroop == troop).Item;

    private static void OnClickedMyTroopInGame(int clicks, TroopSlot slot)
    {
        if (slot.FieldObjectTroop is not { } troop)
            return;
        if (clicks == 1)
            CameraManager.Instance.MoveToTargetAndSelectWithBoundary(troop).Forget();
        else
            TroopManager.Instance.GrabTroopsOnField(troop, EFieldObjectDataType.InstanceDungeon);
    }

    private void OnResultState()
    {
        UIManager.Instance.CloseLayerPopup();
        // Closes the question whether to give up, in case it is open.
        UIManager.Instance.ClosePopupAll();
        _stateDisposables.Run(async token =>
        {
            await PlayAnim("UIHUDOff").WaitAsync(token);
            await _resultUI.Show(_field, _stateDisposables).WaitAsync(token);
        });
    }
}
