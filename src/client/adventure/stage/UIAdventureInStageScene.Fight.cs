using System.Numerics;
using Engine;
using NetworkMessage;

namespace Verdanth;

public sealed partial class UIAdventureInStageScene
{
    [Required]
    private UIBaseItemList _myTroopList = null!;

    [Required]
    private SceneObject _timerRoot = null!,
        _bossRoot = null!,
        _readyAnimObj = null!;

    [Required]
    private UIORVEKText _challengeTimer = null!;

    [Required]
    private Slider _bossHpSlider = null!,
        _bossHpBackSlider = null!;

    [Required]
    private Picture _bossPortrait = null!;

    /// <summary>"Ready" and "Start"; the fight is asked for when it has ended and the pictures are there.</summary>
    [Required]
    private TweenPlayer _startAnimLastTween = null!;

    private float _bossHpBarDecreaseSpeed = 3;

    /// <summary>What the panels take of the screen's left and right, in units of the canvas.</summary>
    public const float BesidePanels = 256;

    // What the ribbon and the boss's bar take of its upper and lower edge; how near the view comes and how far it steps back, of the distance
    // from which it shows the whole stage, and how fast it follows.
    private const float BelowClock = 106;
    private const float OverBossBar = 74;
    private const float Rim = 24;
    private const float ForPortraits = 96;
    private const float Nearest = 0.6f;
    private const float Farthest = 1.2f;
    private const float FollowSpeed = 1.5f;

    // Of a drag that began while both sides ran at each other over the field: the troop is sent as soon as the fight has begun.
    private bool _isEarlyDrag;
    private (TroopSlot Troop, TroopSlot Enemy)? _firstOrder;

    // So long the view rests when a hand has moved: it would carry the troops away from who reaches for them. That lasts for most of a fight, but not
    // when somebody is out of sight.
    private const double SecondsOfRest = 20;
    private const double SecondsOutOfSight = 4;

    // Whoever knows what to do has done it by then.
    private const double SecondsOfThought = 1.5;

    private void LetBossBarFollow()
    {
        if (_bossRoot.Active)
            _bossHpBackSlider.Value = double.Lerp(
                _bossHpBackSlider.Value,
                _bossHpSlider.Value,
                MathF.Min(1, TimeUtil.DeltaTime * _bossHpBarDecreaseSpeed)
            );
    }

    // While the player gives no orders the view goes after those who fight, and as near as all who still stand have room.
    private void FollowFight()
    {
        var (unit, hand) = (UIManager.Instance.RootCanvas.Scale, Fingers.First);
        if (FieldState != EAdventureFieldState.Ingame || hand.IsDown || Lens.Main is not { } lens || FindFighters(lens) is not { } fighters)
            return;
        // The boss's bar goes with him.
        var foot = _bossRoot.Active ? OverBossBar : Rim;
        var clear = Area.Between(new Vector2(BesidePanels, foot) * unit, Screen.Size - new Vector2(BesidePanels, BelowClock) * unit);
        var portraits = ForPortraits * unit;
        var isInSight = clear.Grown(portraits).Contains(fighters.Min) && clear.Grown(portraits).Contains(fighters.Max);
        if (GameClock.RealTime - hand.Time < (isInSight ? SecondsOfRest : SecondsOutOfSight))
            return;
        var seen = fighters with { X = fighters.X - portraits, Width = fighters.Width + 2 * portraits };
        var camera = CameraManager.Instance;
        var room = MathF.Min(clear.Width / seen.Width, clear.Height / seen.Height);
        var distance = Math.Clamp(camera.DistanceFromViewPoint / room, Nearest * Stage.CameraDistance, Farthest * Stage.CameraDistance);
        var way = camera.ScreenToFieldPoint(seen.Centre) - camera.ScreenToFieldPoint(clear.Centre);
        var step = MathF.Min(1, FollowSpeed * TimeUtil.DeltaTime);
        camera.ViewPointOnField += MathUtil.SwizzleXY(way) * step;
        camera.DistanceFromViewPoint = float.Lerp(camera.DistanceFromViewPoint, distance, step);
    }

    // What all who are not beaten cover of the screen.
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

    // Until the player has sent a troop in this fight, the hand shows how.
    private void ShowDrag()
    {
        if (
            FieldState == EAdventureFieldState.Ingame
            && !Stage.HasGivenOrders
            && (TimeUtil.Now - Stage.StartTime).TotalSeconds > SecondsOfThought
            && !Fingers.First.IsDown
            && !IndicatorManager.Instance.IsFocusing
            && FindCharge() is not null
        )
            IndicatorManager.Instance.FocusDrag(FindCharge);
    }

    // From a troop that waits to the enemy whose turn it is: the last one comes first. Null when none waits, and below a window.
    private (Vector2 From, Vector2 To)? FindCharge()
    {
        if (UIManager.Instance.GetLastOpenedPopup() is not null)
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

    // All that is seen when the fight begins.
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
        // The beaten leave the field later, the last ones only after the result.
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
        // The question whether to give up.
        UIManager.Instance.ClosePopupAll();
        _stateDisposables.Run(async token =>
        {
            await PlayAnim("UIHUDOff").WaitAsync(token);
            await _resultUI.Show(_field, _stateDisposables).WaitAsync(token);
        });
    }
}
