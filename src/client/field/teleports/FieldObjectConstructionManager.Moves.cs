using System.Numerics;
using DataCenter;
using R3;

namespace Verdanth;

// Shows how cities are teleported: each disappears from its old position and appears at its new one.
public sealed partial class FieldObjectConstructionManager
{
    private const float EffectSeconds = 1.6f;

    // The radius of the particle effects, in map units.
    private const float EffectRadius = 15;

    // This lifetime ends when the player leaves the map. All teleports of cities that are still being shown end with it.
    private readonly Lifetime _moveTasks = new();

    // The latest teleport of each city, by the city's id. The city's next teleport is shown only after this one has ended.
    private readonly Dictionary<long, Task> _lastMoves = [];
    private EffectManager.EffectItem? _preTeleportEffect;
    private int _myMoveCount;

    public bool IsMyCityTeleporting => _myMoveCount > 0;

    /// <summary>Raised when a city has faded out at its old position.</summary>
    public Subject<FieldObjectBase> OnTeleportDeparture { get; } = new();

    /// <summary>Raised when a city is about to fade in at its new position.</summary>
    public Subject<FieldObjectBase> OnTeleportArrival { get; } = new();

    private static FieldObjectContextManager Objects => FieldObjectContextManager.Instance;
    private static FieldObjectResource Times => FieldObjectResource.Instance;

    public void OnSC_TELEPORT_FIELD_OBJECT(SC_TELEPORT_FIELD_OBJECT message)
    {
        if (message.data is not CityData city || !WorldUtil.IsInWorld(message.to) || !WorldUtil.IsInWorld(message.from))
        {
            Log.Warning($"A teleport to {message.to} was refused");
            return;
        }
        city.position = message.to;
        if (MyCharacterContextManager.Instance.IsMyCity(city.objectId))
        {
            _myMoveCount++;
            Enqueue(city.objectId, token => ProcessMyCityTeleport(message, token));
        }
        else
        {
            // The city's data are replaced when the city has disappeared from its old position. Changes that the server sends before that
            // are collected here, and applied to the new data.
            var changes = new List<FieldObjectUpdateData>();
            var listening = Objects.OnUpdated.Listen(
                _moveTasks,
                told =>
                {
                    if (told.Object.ObjectId == city.objectId)
                        changes.Add(told.Change);
                }
            );
            Enqueue(city.objectId, token => ProcessOtherCityTeleport(message, changes, listening, token));
        }
    }

    /// <summary>Shows how another player's city leaves the world.</summary>
    public void OnDespawnOtherCity(FieldObjectData? city)
    {
        if (city is null || !WorldUtil.IsInWorld(city.position) || MyCharacterContextManager.Instance.IsMyCity(city.objectId))
            return;
        Enqueue(
            city.objectId,
            async token =>
            {
                await Depart(city.objectId, city.position, token);
                Objects.DespawnOtherCityFieldObject(city);
            }
        );
    }

    /// <summary>
    /// Ends all teleports of cities that are still being shown, and the placing of objects. Called when the player leaves the map.
    /// </summary>
    public void EndAll()
    {
        LeaveMode();
        StopPreTeleportLoopForMyCity();
        _moveTasks.Clear();
        _lastMoves.Clear();
    }

    /// <summary>Shows a glow at the player's city, until the server has answered the request for a teleport.</summary>
    public void PlayPreTeleportFX(Vector2 position)
    {
        StopPreTeleportLoopForMyCity();
        _preTeleportEffect = EffectManager.Instance.PlayParticle(
            new EffectManager.EffectItemCreateParam
            {
                EffectId = "pre_teleport_loop",
                Looping = true,
                Duration = EffectManager.InfiniteLifeTime,
                StartPosition = () => new Vector3(position, 0),
                InitialLocalScale = new Vector3(EffectRadius, EffectRadius, 1),
            }
        );
    }

    public void StopPreTeleportLoopForMyCity()
    {
        _preTeleportEffect?.Stop();
        _preTeleportEffect = null;
    }

    public void ShowTeleportFailedFx(Vector2 position) =>
        EffectManager.Instance.PlayAt("teleport_failed", position, EffectSeconds, EffectRadius);

    /// <summary>Shows how the player's city arrives in a world to which the player has just moved.</summary>
    public Task PlaySvSArrivalTeleportFX(long objectId, Vector2 position) => Enqueue(objectId, token => Arrive(objectId, position, token));

    private Task Enqueue(long cityId, Func<CancellationToken, Task> move)
    {
        foreach (var (id, task) in _lastMoves)
            if (task.IsCompleted)
                _lastMoves.Remove(id);
        var before = _lastMoves.GetValueOrDefault(cityId, Task.CompletedTask);
        var running = _moveTasks.Run(async token =>
        {
            await before;
            await move(token);
        });
        _lastMoves[cityId] = running.Ended;
        return running.Ended;
    }

    private async Task ProcessMyCityTeleport(SC_TELEPORT_FIELD_OBJECT message, CancellationToken token)
    {
        var id = message.data.objectId;
        try
        {
            ReleaseCityPreview();
            // The server may move the city at any time, for example when it has burnt down, so anything that the player is dragging is
            // released.
            FieldObjectTouchManager.Instance.ReleaseFieldObjectTouch();
            await Depart(id, message.from, token);
            var destination = CameraSettingResource.CameraActionAdditionalParam.Create(message.to);
            // During an adventure the camera stays where the adventure takes place.
            if (FieldManager.Instance.GetCurrFieldType() != EClientFieldType.Adventure)
                CameraSettingResource.Instance.TryCameraAction(CameraActionTargetType.RandomTeleport, destination).Forget();
            await Wait.Seconds(Times.DepartureArrivalTimeGapSec, token);
            await Arrive(id, message.to, token);
        }
        finally
        {
            _myMoveCount--;
            if (!GameStarter.GameWillExit)
                FinishMove(id, message.to, message.type);
        }
        if (message.type == ETeleportType.BurnDown)
            UIManager.Instance.OpenNoticePopup("UIAutoTeleportNoticePopup");
    }

    private async Task ProcessOtherCityTeleport(
        SC_TELEPORT_FIELD_OBJECT message,
        List<FieldObjectUpdateData> changes,
        IDisposable listening,
        CancellationToken token
    )
    {
        var city = message.data;
        if (Objects.CheckOtherCityInSyncArea(city.objectId))
            await Depart(city.objectId, message.from, token);
        // Replaces the city's data, so that nothing is left over from the old position.
        Objects.DespawnOtherCityFieldObject(city);
        listening.Dispose();
        if (!Objects.IsMovingToCurrentSyncArea(city))
            return;
        var arrived = Objects.SpawnOtherCityFieldObject(city);
        changes.ForEach(Objects.Apply);
        arrived?.UpdateSpawnState(FieldObjectCommon.EObjectSpawnReason.InOfViewSync, FieldObjectCommon.EObjectDespawnReason.OutOfViewSync);
        await Arrive(city.objectId, message.to, token);
        FinishMove(city.objectId, message.to, message.type);
    }

    // Returns the component that draws the city. It is looked up again at each step of a move, since the component may meanwhile be used
    // for another city.
    private static City? ViewOf(long cityId) => FieldObjectManager.Instance.GetFieldObject<City>(cityId);

    private async Task Depart(long cityId, Vector2 from, CancellationToken token)
    {
        token.ThrowIfCancellationRequested();
        FieldObjectTouchManager.Instance.UnSelectFieldObject(Objects.GetCity(cityId));
        if (
            CameraManager.Instance.CurrentViewCity.CurrentValue is { IsMine: false } viewed
            && ViewOf(cityId) is { } leaving
            && VillageManager.Instance.OtherVillageOf(leaving) == viewed
        )
            ZoomOutFromFocusedOtherCity().Forget();
        EffectManager.Instance.PlayAt("teleport_departure", from, EffectSeconds, EffectRadius);
        await Wait.Seconds(Math.Max(0, Times.HideDelayOnDepartureSec - Times.DissolveHideSec), token);
        await Dissolve(cityId, show: false, Times.DissolveHideSec, token);
        if (ViewOf(cityId) is not { } view)
            return;
        OnTeleportDeparture.OnNext(view);
        view.IsAway = true;
    }

    private async Task Arrive(long cityId, Vector2 to, CancellationToken token)
    {
        if (ViewOf(cityId) is { } waiting)
            waiting.IsAway = true;
        EffectManager.Instance.PlayAt("teleport_arrival", to, EffectSeconds + Times.ShowDelayOnArrivalSec, EffectRadius);
        await Wait.Seconds(Times.ShowDelayOnArrivalSec, token);
        SetPosition(cityId, to);
        if (ViewOf(cityId) is { } view)
            OnTeleportArrival.OnNext(view);
        await Dissolve(cityId, show: true, Times.DissolveShowSec, token);
    }

    private static void SetPosition(long cityId, Vector2 place)
    {
        Objects.GetCity(cityId)?.UpdatePosition(place);
        if (MyCharacterContextManager.Instance.IsMyCity(cityId))
            VillageManager.Instance.MyVillage.OrNull()?.MoveTo(new Vector3(place, 0));
        if (ViewOf(cityId) is not { } view)
            return;
        view.UpdatePosition(new Vector3(place, 0));
        view.IsAway = false;
    }

    // Puts the city fully visible at its new position, however the move has ended. A city that moved because it burnt down no longer burns.
    private static void FinishMove(long cityId, Vector2 place, ETeleportType type)
    {
        SetPosition(cityId, place);
        ViewOf(cityId)?.SetDissolve(0);
        if (type == ETeleportType.BurnDown)
            Objects.GetCity(cityId)?.UpdateSocialBuildingState(ESocialBuildingState.Normal);
    }

    private static async Task Dissolve(long cityId, bool show, float seconds, CancellationToken token)
    {
        var start = GameClock.RealTime;
        for (var part = 0f; part < 1; )
        {
            part = seconds > 0 ? MathF.Min(1, (float)(GameClock.RealTime - start) / seconds) : 1;
            ViewOf(cityId)?.SetDissolve(show ? 1 - part : part);
            await Wait.NextFrame(token);
        }
    }

    private static async Task ZoomOutFromFocusedOtherCity()
    {
        await CameraSettingResource.Instance.TryCameraAction(CameraActionTargetType.Field);
        UIToastManager.Instance.ShowToast("CameraNotice_FieldView", StringTable.GetUIToastTextString("LOD_ZoomIn_Move_Castle_Error"));
    }
}
