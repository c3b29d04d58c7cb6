using System.Numerics;

namespace Verdanth;

/// <summary>The steps of a stage: the player places troops, the server prepares the fight, the fight, and its result.</summary>
public enum EAdventureFieldState
{
    Prepare,
    Ready,
    Ingame,
    Result,
}

/// <summary>
/// Runs a stage, from the placing of troops to the result. Server messages that belong to another state than the present one are ignored.
/// </summary>
public sealed class AdventureFieldStateMachine : FieldStateMachineBase
{
    // Ends when the state changes.
    private readonly Lifetime _state = new();

    // The greatest distance from a troop's figures at which a press begins to drag the troop, in formation units. It is generous, since
    // nothing else on the field can be dragged.
    private const float TakeDistance = 8;

    // The greatest distance from an enemy's figures at which a dropped troop attacks this enemy, in formation units.
    private const float AttackDistance = 5;

    private bool _isLeaving;

    public AdventureFieldStateMachine(AdventureFieldContext context)
        : base(context, EFieldObjectDataType.InstanceDungeon)
    {
        Stage = context;
        foreach (var state in Enum.GetNames<EAdventureFieldState>())
            AddTransitionable(state, new EmptyState(this));
        SetEntryName(nameof(EAdventureFieldState.Prepare));
    }

    /// <summary>The stage that the player is in; null outside the adventure.</summary>
    public static AdventureFieldStateMachine? Current => FieldManager.Instance.GetCurrFieldStateMachine<AdventureFieldStateMachine>();

    public AdventureFieldContext Stage { get; }

    public Signal<EAdventureFieldState> OnStateChanged { get; } = new();

    /// <summary>Raised when the server's troop for a slot has appeared.</summary>
    public Signal<TroopSlot> OnTroopDataUpdatedFromServer { get; } = new();

    /// <summary>Returns to the chapter's map. Does nothing outside a stage, so a second call does no harm.</summary>
    public static void Leave() => LeaveFor("AdventureScene").Forget();

    /// <summary>Returns to the city, and starts a shortcut there to something that helps in the next fight.</summary>
    public static async Task Prepare(string shortcut)
    {
        if (await LeaveFor("DefaultScene"))
            ShortcutManager.Instance.StartShortcut(shortcut);
    }

    // Leaves the stage for a scene. Returns false when the player is leaving already.
    private static async Task<bool> LeaveFor([RowOf("Scene")] string scene)
    {
        if (Current is not { _isLeaving: false } stage)
            return false;
        stage._isLeaving = true;
        await UISceneManager.Instance.OpenBehindClouds(scene, behind: static () => FieldManager.Instance.Exit());
        return true;
    }

    public EAdventureFieldState GetCurrState() =>
        Enum.TryParse<EAdventureFieldState>(GetCurrTransitionableName(), out var state) ? state : EAdventureFieldState.Prepare;

    public override bool CanLongpressEmptyField() => false;

    public override bool CanCreateSpawnEffect() => GetCurrState() != EAdventureFieldState.Prepare;

    public override bool CanControlMyTroop() => GetCurrState() == EAdventureFieldState.Ingame;

    /// <summary>
    /// Returns the player's troop that a press at this point begins to drag: the one whose portrait is pressed, or the one with the nearest
    /// figures. Null when there is none, and outside a fight. `place` is the same point on the map.
    /// </summary>
    public Troop? FindOwnTroop(Vector2 screenPoint, Vector2 place)
    {
        if (!CanControlMyTroop())
            return null;
        if (NamePlates.Instance.FindNamed(screenPoint) is Troop named && named.IsMine())
            return named;
        return FindNearest(Stage.MyTroops.Slots, (own, _) => own.MeasureToFigures(place), TakeDistance);
    }

    /// <summary>Returns the enemy that a troop attacks when it is dropped at `place`; null when it only marches there.</summary>
    public Troop? FindEnemy(Vector2 place) =>
        FindNearest(Stage.Enemies.Slots, (enemy, slot) => MeasureToWay(enemy, slot.Position, place), AttackDistance);

    private static Troop? FindNearest(List<TroopSlot> side, Func<Troop, TroopSlot, float> measure, float room)
    {
        var (nearest, least) = ((Troop?)null, room);
        foreach (var slot in side)
        {
            if (FieldObjectManager.Instance.GetFieldObject(slot.ObjectId) is not Troop { FieldObjectData.IsDefeated: false } troop)
                continue;
            var distance = measure(troop, slot);
            if (distance < least)
                (nearest, least) = (troop, distance);
        }
        return nearest;
    }

    // Returns the distance from `place` to the enemy's figures, or to where they have passed since the fight began, whichever is less: the
    // player may have aimed at where the enemy stood a moment ago.
    private static float MeasureToWay(Troop band, Vector2 start, Vector2 place)
    {
        var here = MathUtil.SwizzleXY(band.Centre.Position);
        var way = here - start;
        var left = Math.Clamp(MathUtil.SafeDivide(Vector2.Dot(here - place, way), way.LengthSquared(), 0), 0, 1);
        return band.MeasureToFigures(place + way * left);
    }

    public override void OnEnter()
    {
        base.OnEnter();
        _isLeaving = false;
        BattleTroop.EnterStage();
        var last = Math.Max(0, (Stage.FieldEntryData.MapInfo?.MapSize ?? 0) - 1);
        FieldObjectContextManager.Instance.PreapreChunkSyncByAdventure(0, last, 0, last);
        EarlyWarningManager.Instance.InitializeWithPortable();
        PlaceTroops();
        UISceneManager.Instance.OpenBehindClouds("AdventureScene_Instage").Forget();
    }

    public override void OnExit()
    {
        _state.Clear();
        base.OnExit();
        if (GameStarter.GameWillExit)
            return;
        FieldObjectContextManager.Instance.ResyncObject();
        if (!_isLeaving)
            UISceneManager.Instance.OpenBehindClouds("AdventureScene", areClosed: true).Forget();
    }

    /// <summary>
    /// Sends the placed troops to the server. When it accepts, the client's troops are removed. The server's own appear when the fight
    /// begins.
    /// </summary>
    public async Task PreparationComplete()
    {
        var request = new CS_ADVENTURE_START
        {
            instanceDungeonIndex = Stage.Instance.instanceDungeonIndex,
            chapterId = Stage.Area.Chapter.TemplateId,
            adventureAreaNumber = Stage.Area.AreaNumber,
            troopData = Stage.MyTroops.GetLineUp(),
        };
        var reply = await NetworkManager.Instance.Send<SC_ADVENTURE_START>(request);
        if (reply is not { result: EResultCS.Success } || Current != this || GetCurrState() != EAdventureFieldState.Prepare)
            return;
        Stage.MyTroops.SaveAll();
        Stage.RemoveTroopAll();
        MoveTo(EAdventureFieldState.Ready);
    }

    /// <summary>Tells the server that the client is ready for the fight.</summary>
    public void LoadComplete() =>
        NetworkManager.Instance.SendToServer(new CS_ADVENTURE_LOADCOMPLATE { instanceDungeonIndex = Stage.Instance.instanceDungeonIndex });

    public void OnSC_ADVENTURE_INGAME_START(SC_ADVENTURE_INGAME_START message)
    {
        if (GetCurrState() != EAdventureFieldState.Ready)
            return;
        if (message.result != EResultCS.Success)
        {
            Leave();
            return;
        }
        Stage.StartTime = message.startTime;
        MoveTo(EAdventureFieldState.Ingame);
        TroopManager.Instance.OnMyTroopSpawned.AddListener(troop => SpawnFromServer(Stage.MyTroops.Slots, troop)).EndWith(_state);
        TroopManager.Instance.OnTroopSpawned.AddListener(troop => SpawnFromServer(Stage.Enemies.Slots, troop)).EndWith(_state);
    }

    public void OnSC_ADVENTUREAREA_CLEAR(SC_ADVENTUREAREA_CLEAR message)
    {
        if (GetCurrState() != EAdventureFieldState.Ingame)
            return;
        Stage.ClearData = message;
        Stage.IsFirstCleared = AdventureManager.Instance.AreaCleared(message);
        MoveTo(EAdventureFieldState.Result);
        foreach (var slot in Stage.MyTroops.Slots)
            slot.FieldObjectTroop?.OnStageWon.Raise();
    }

    public void OnSC_ADVENTUREAREA_DEFAULT(SC_ADVENTUREAREA_DEFAULT message)
    {
        if (GetCurrState() != EAdventureFieldState.Ingame)
            return;
        Stage.DefeatData = message;
        MoveTo(EAdventureFieldState.Result);
        foreach (var slot in Stage.Enemies.Slots)
            slot.FieldObjectTroop?.OnStageWon.Raise();
    }

    /// <summary>Returns the next stage of the chapter; null after the last one, and while the temple's level is too low for it.</summary>
    public AdventureAreaDataExtension? GetNextArea() =>
        AdventureManager.Instance.GetChapterData(Stage.Area.Chapter.ChapterNumber)?.GetAreaData(Stage.Area.AreaNumber + 1)
            is { NeedsHigherTemple: false } next
            ? next
            : null;

    /// <summary>
    /// Goes to the preparation of the same or the next stage, if the server creates it and the player doesn't leave before.
    /// </summary>
    public async Task Challenge(AdventureAreaDataExtension area)
    {
        if (!await AdventureManager.Instance.RequestStage(area, () => Current == this && !_isLeaving))
            return;
        UISceneManager.Instance.KeepPicture().Forget();
        AdventureManager.Instance.SetCurArea(area);
        Stage.RemoveTroopAll();
        Stage.BeginAttempt(area);
        MoveTo(EAdventureFieldState.Prepare);
    }

    /// <summary>Ends the stage on the server. After any reply, even a refusal, the player leaves it.</summary>
    public async Task GiveUp()
    {
        var request = new CS_ADVENTURE_END { instanceDungeonIndex = Stage.Instance.instanceDungeonIndex };
        if (await NetworkManager.Instance.Send<SC_ADVENTURE_END>(request) is not null)
            Leave();
    }

    private void MoveTo(EAdventureFieldState state)
    {
        _state.Clear();
        ManuallyMoveState(state.ToString());
        if (state == EAdventureFieldState.Prepare)
            PlaceTroops();
        // The fight is over, so a troop that is being dragged is dropped without an order.
        if (state == EAdventureFieldState.Result)
            FieldObjectTouchManager.Instance.GiveUpDrag();
        OnStateChanged.Raise(state);
    }

    private void PlaceTroops()
    {
        Stage.MyTroops.Load();
        Stage.Enemies.Load();
        var mark = Assets.Get<Template>("AdventureSpawnPreview").EndWith(_state).Value;
        foreach (var slot in Stage.MyTroops.UsableSlots)
            if (mark?.Make<AdventureSpotMark>(at: new Vector3(slot.Position, 0)) is { } spot)
            {
                spot.SetSlot(slot);
                _state.OnEnd(() => spot.Owner.OrNull()?.Destroy());
            }
    }

    private void SpawnFromServer(List<TroopSlot> side, FieldObjectTroop troop)
    {
        if (side.Find(slot => slot.ObjectId == troop.ObjectId) is not { } slot)
            return;
        troop.SetDirection(slot.Rotation);
        if (side == Stage.MyTroops.Slots)
        {
            UIAdventureMyTroopIndicatorDataWidget.Follow(slot, _state);
            troop.OnMoveRequested.Listen(_state, _ => Stage.HasGivenOrders = true);
        }
        OnTroopDataUpdatedFromServer.Raise(slot);
    }
}
