using System.Numerics;
using DataCenter;
using Engine;
using NetworkMessage;
using R3;

namespace Verdanth;

// Shows how cities leave their places and arrive at others.
public sealed partial class FieldObjectConstructionManager
{
    private const float EffectSeconds = 1.6f;

    // Effects are drawn one unit in radius.
    private const float EffectRadius = 15;

    // Ends with the field.
    private readonly Lifetime _moves = new();

    // The last move that was told of each city; the next one waits for it.
    private readonly Dictionary<long, Task> _lastMoves = [];
    private EffectManager.EffectItem? _preTeleportEffect;
    private int _myMoves;

    public bool IsMyCityTeleporting => _myMoves > 0;

    /// <summary>A city's view is about to vanish from its old place, and has just shown at its new one.</summary>
    public Subject<FieldObjectBase> OnTeleportDeparture { get; } = new();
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
            _myMoves++;
            Enqueue(city.objectId, token => ProcessMyCityTeleport(message, token));
        }
        else
        {
            // The city is made anew from this record only when its departure has been shown: what is told of it until then is kept.
            var changes = new List<FieldObjectUpdateData>();
            var listening = Objects.OnUpdated.Listen(
                _moves,
                told =>
                {
                    if (told.Object.ObjectId == city.objectId)
                        changes.Add(told.Change);
                }
            );
            Enqueue(city.objectId, token => ProcessOtherCityTeleport(message, changes, listening, token));
        }
    }

    /// <summary>A city leaves the world.</summary>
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

    /// <summary>The field is left: no mode and no move goes on in the next one.</summary>
    public void EndAll()
    {
        LeaveMode();
        StopPreTeleportLoopForMyCity();
        _moves.Clear();
        _lastMoves.Clear();
    }

    /// <summary>Glows at the own city while the server is asked.</summary>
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

    /// <summary>The own city comes down in a world that the player has just moved to.</summary>
    public Task PlaySvSArrivalTeleportFX(long objectId, Vector2 position) => Enqueue(objectId, token => Arrive(objectId, position, token));

    private Task Enqueue(long cityId, Func<CancellationToken, Task> move)
    {
        foreach (var (id, task) in _lastMoves)
            if (task.IsCompleted)
                _lastMoves.Remove(id);
        var before = _lastMoves.GetValueOrDefault(cityId, Task.CompletedTask);
        var running = _moves.Run(async token =>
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
            // A city that burns down moves unasked, whatever the fingers hold.
            FieldObjectTouchManager.Instance.ReleaseFieldObjectTouch();
            await Depart(id, message.from, token);
            var destination = CameraSettingResource.CameraActionAdditionalParam.Create(message.to);
            // A stage of the adventure stays in view.
            if (FieldManager.Instance.GetCurrFieldType() != EClientFieldType.Adventure)
                CameraSettingResource.Instance.TryCameraAction(CameraActionTargetType.RandomTeleport, destination).Forget();
            await Wait.Seconds(Times.DepartureArrivalTimeGapSec, token);
            await Arrive(id, message.to, token);
        }
        finally
        {
            _myMoves--;
            if (!GameStarter.GameWillExit)
                Settle(id, message.to, message.type);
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
        // The city is made anew at its new place, so that nothing remembers the old one.
        Objects.DespawnOtherCityFieldObject(city);
        listening.Dispose();
        if (!Objects.IsMovingToCurrentSyncArea(city))
            return;
        var arrived = Objects.SpawnOtherCityFieldObject(city);
        changes.ForEach(Objects.Apply);
        arrived?.UpdateSpawnState(FieldObjectCommon.EObjectSpawnReason.InOfViewSync, FieldObjectCommon.EObjectDespawnReason.OutOfViewSync);
        await Arrive(city.objectId, message.to, token);
        Settle(city.objectId, message.to, message.type);
    }

    // Views are pooled, so each step looks its view up anew.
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
        Place(cityId, to);
        if (ViewOf(cityId) is { } view)
            OnTeleportArrival.OnNext(view);
        await Dissolve(cityId, show: true, Times.DissolveShowSec, token);
    }

    private static void Place(long cityId, Vector2 place)
    {
        Objects.GetCity(cityId)?.UpdatePosition(place);
        if (MyCharacterContextManager.Instance.IsMyCity(cityId))
            VillageManager.Instance.MyVillage.OrNull()?.MoveTo(new Vector3(place, 0));
        if (ViewOf(cityId) is not { } view)
            return;
        view.UpdatePosition(new Vector3(place, 0));
        view.IsAway = false;
    }

    // However its move has ended, the city stands whole at its new place. A city that burnt down has left its fire behind.
    private static void Settle(long cityId, Vector2 place, ETeleportType type)
    {
        Place(cityId, place);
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
