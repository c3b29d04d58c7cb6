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

    /// <summary>"Ready" and "Start"; the fight is asked for when it has ended.</summary>
    [Required]
    private TweenPlayer _startAnimLastTween = null!;

    private float _bossHpBarDecreaseSpeed = 3;

    // The part of the screen that neither the ribbon nor the panels cover, from its lower left corner, and how fast the view follows.
    private static readonly Vector2 ClearFrom = new(0.38f, 0.34f),
        ClearTo = new(0.62f, 0.6f);
    private const float FollowSpeed = 1.5f;

    // So long the player's own look at the field is left alone.
    private const double SecondsOfOwnLook = 5;
    private double _lastPan;

    private void LetBossBarFollow()
    {
        if (_bossRoot.Active)
            _bossHpBackSlider.Value = double.Lerp(
                _bossHpBackSlider.Value,
                _bossHpSlider.Value,
                MathF.Min(1, TimeUtil.DeltaTime * _bossHpBarDecreaseSpeed)
            );
    }

    // Troops chase each other over the field, and the view goes after them.
    private void FollowFight()
    {
        if (FieldState != EAdventureFieldState.Ingame || GameClock.RealTime - _lastPan < SecondsOfOwnLook)
            return;
        var (middle, count) = (Vector2.Zero, 0);
        foreach (var slot in Stage.MyTroops.Slots)
            if (slot.FieldObjectTroop is { IsDefeated: false } troop)
                (middle, count) = (middle + troop.GetWorldPosition(), count + 1);
        if (count == 0)
            return;
        middle /= count;
        var camera = CameraManager.Instance;
        var seen = camera.GetWorldToViewportPoint(new Vector3(middle, 0));
        if (seen != Vector2.Clamp(seen, ClearFrom, ClearTo))
            camera.ViewPointOnField += (middle - camera.ViewPointOnField) * MathF.Min(1, FollowSpeed * TimeUtil.DeltaTime);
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
            await _startAnimLastTween.Play().WaitAsync(token);
            _field.LoadComplete();
        });
    }

    private void OnInGameState()
    {
        _hud.Alpha = 1;
        _lastPan = 0;
        NewInputManager.Instance.OnPan.Listen(_stateDisposables, _ => _lastPan = GameClock.RealTime);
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
            _myTroopList.AddItem<UITroopIcon>(icon =>
            {
                icon.SetTroop(troop);
                icon.OnTapped.Listen(_stateDisposables, tap => OnClickedMyTroopInGame(tap.Count, slot));
            });
        else
            _enemyTroopList.AddItem<UIAdventureEnemyListItem>(item => item.SetData(slot));
        if (slot == Stage.Enemies.Boss)
            troop.OnSoldiersChanged.Listen(
                _stateDisposables,
                _ => _bossHpSlider.Value = (float)troop.CurrentSoldierCount / Math.Max(1, troop.TotalSoldierCount)
            );
        // The last ones leave the field only after the result.
        troop.OnTroopDefeat.Listen(_stateDisposables, () => UpdateTroopCounts(troop));
        UpdateTroopCounts(null);
    }

    private void OnTroopGone(FieldObjectTroop troop)
    {
        if (troop.ObjectId == Stage.Enemies.Boss?.ObjectId)
            _bossRoot.Active = false;
        IconOf(troop)?.ShowFallen();
        UpdateTroopCounts(troop);
    }

    private void UpdateTroopCounts(FieldObjectTroop? leaving)
    {
        _myTroopCntTxt.Text = Standing([.. Stage.MyTroops.OrganizedSlots]);
        _enemyTroopCntTxt.Text = Standing(Stage.Enemies.Slots);

        string Standing(List<TroopSlot> side) =>
            $"{side.Count(slot => slot.FieldObjectTroop is { IsDefeated: false } troop && troop != leaving)} / {side.Count}";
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
        _stateDisposables.Run(async token =>
        {
            await PlayAnim("UIHUDOff").WaitAsync(token);
            await _resultUI.Show(_field, _stateDisposables).WaitAsync(token);
        });
    }
}
