using System.Numerics;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>How far the challenge of a stage has come.</summary>
public enum EAdventureFieldState
{
    Prepare,
    Ready,
    Ingame,
    Result,
}

/// <summary>A stage from the placing of troops to its result. What the server sends in another state than its own is passed over.</summary>
public sealed class AdventureFieldStateMachine : FieldStateMachineBase
{
    // Ends with the present state.
    private readonly Lifetime _state = new();

    // In units of the formation: so near to an own figure a finger takes it up, since nothing else is there to be dragged, and so near to an enemy's a
    // drop means him.
    private const float RoomToTake = 8;
    private const float RoomToSend = 5;

    private bool _isLeaving;

    public AdventureFieldStateMachine(AdventureFieldContext context)
        : base(context, EFieldObjectDataType.InstanceDungeon)
    {
        Stage = context;
        foreach (var state in Enum.GetNames<EAdventureFieldState>())
            AddTransitionable(state, new EmptyState(this));
        SetEntryName(nameof(EAdventureFieldState.Prepare));
    }

    /// <summary>Null unless the player is in a stage.</summary>
    public static AdventureFieldStateMachine? Current => FieldManager.Instance.GetCurrFieldStateMachine<AdventureFieldStateMachine>();

    public AdventureFieldContext Stage { get; }

    public Signal<EAdventureFieldState> OnStateChanged { get; } = new();

    /// <summary>The server's troop of this slot has appeared.</summary>
    public Signal<TroopSlot> OnTroopDataUpdatedFromServer { get; } = new();

    /// <summary>Back to the chapter's map. Outside a stage nothing happens, so asking twice does no harm.</summary>
    public static void Leave() => LeaveFor("AdventureScene").Forget();

    /// <summary>Home, where the shortcut leads to what helps in the next fight.</summary>
    public static async Task Prepare(string shortcut)
    {
        if (await LeaveFor("DefaultScene"))
            ShortcutManager.Instance.StartShortcut(shortcut);
    }

    // False when the player is on the way out already.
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
    /// In a fight the player's troop that a press takes up, by its portrait or near its figures; null for none. The place is what the point shows.
    /// </summary>
    public Troop? FindOwnTroop(Vector2 screenPoint, Vector2 place)
    {
        if (!CanControlMyTroop())
            return null;
        if (NamePlates.Instance.FindNamed(screenPoint) is Troop named && named.IsMine())
            return named;
        return FindNearest(Stage.MyTroops.Slots, (own, _) => own.MeasureToFigures(place), RoomToTake);
    }

    /// <summary>The enemy at whom a troop is sent that is dropped there; null when it is only sent to that place.</summary>
    public Troop? FindEnemy(Vector2 place) =>
        FindNearest(Stage.Enemies.Slots, (enemy, slot) => MeasureToWay(enemy, slot.Position, place), RoomToSend);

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

    // Who sends a troop aims at what he saw a moment ago: the ground over which a band has come since the start still means it.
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

    /// <summary>Sends the placed troops. With the server's consent those of the preparation leave the field; its own come when the fight begins.</summary>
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

    /// <summary>The screen has shown its signal.</summary>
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

    /// <summary>The stage that a victory leads to; null at the end of a chapter, and while the temple is too low for it.</summary>
    public AdventureAreaDataExtension? GetNextArea() =>
        AdventureManager.Instance.GetChapterData(Stage.Area.Chapter.ChapterNumber)?.GetAreaData(Stage.Area.AreaNumber + 1)
            is { NeedsHigherTemple: false } next
            ? next
            : null;

    /// <summary>To the preparation of the same stage or of the next one, if the server makes one and the player does not leave before.</summary>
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

    /// <summary>Ends the stage on the server, and leaves whatever that answers.</summary>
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
        // Nobody takes orders any more.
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
