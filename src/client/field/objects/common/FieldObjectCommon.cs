using System.Numerics;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>
/// What the client knows of one object on the map, shown or not. `FieldObjectContextManager` makes, finds and drops them; the view listens
/// to it while it is in sight.
/// </summary>
public abstract partial class FieldObjectCommon : IFieldObject, IBattlable, IInputProcessable, ICameraFocusable
{
    public enum EObjectSpawnReason
    {
        InOfViewSync,
        FieldSpawn,
        Unstayed,
    }

    public enum EObjectDespawnReason
    {
        OutOfViewSync,
        FieldDespawn,
        Stayed,
        Defeat,
    }

    // A moving object may have come out of the fog after this way.
    private const float FogCheckDistance = 5;

    private EObjectSpawnReason _spawnReason;
    private double _lastUpdate;
    private Vector2 _fogCheckedAt;
    private bool _isOutOfFog,
        _shouldBeDestroy,
        _hasFailed;

    public long ObjectId { get; private set; }
    public EFieldObjectType FieldObjectType { get; private set; } = EFieldObjectType.None;
    public EFieldObjectDataType FieldObjectDataType { get; private set; }

    /// <summary>The kingdom that it belongs to.</summary>
    public int ServerId { get; private set; }

    /// <summary>Where the server last saw it. Where it is shown tells `GetWorldPosition`.</summary>
    public Vector2 Position { get; private set; }

    public float ServerRadius { get; protected set; }

    /// <summary>0 without one.</summary>
    public long AllianceId { get; private set; }

    /// <summary>The server has told of it, and it has not left since.</summary>
    public bool IsAlive { get; private set; }

    /// <summary>A view shows it.</summary>
    public bool IsComponentSpawned { get; private set; }

    /// <summary>The view's own radius, while there is one.</summary>
    public Func<float>? GetRadius { get; set; }

    /// <summary>The fog over it may have changed.</summary>
    public bool isNeedCalcCullFog { get; set; }

    public Signal<long> OnAllianceIdChanged { get; } = new();

    public long GetObjectId() => ObjectId;

    public long GetIdentification() => ViewId;

    /// <summary>By this `FieldObjectManager` knows its view: the object's id, but for objects that are not the server's.</summary>
    public virtual long ViewId => ObjectId;

    public EFieldObjectType GetObjectType() => FieldObjectType;

    public virtual Vector2 GetWorldPosition() => Position;

    public virtual int GetLevel() => 1;

    public virtual string? GetSubTypeString() => null;

    /// <summary>As the player reads it, a player's with the alliance.</summary>
    public virtual string GetName() => "";

    /// <summary>What is written beside its level: a gather point's and a nest's whole name tells the level itself.</summary>
    public virtual string GetNameBesideLevel() => GetName();

    public float GetClientRadius() => GetRadius?.Invoke() ?? 0;

    public virtual float GetBattleRadius() => ServerRadius;

    /// <summary>The level of the city from which it comes; null for what comes from none.</summary>
    public virtual int? OwnerCityLevel => null;

    public virtual void InitData(FieldObjectData serverData, EObjectSpawnReason spawnReason)
    {
        (ObjectId, FieldObjectType, FieldObjectDataType) = (serverData.objectId, serverData.type, serverData.dataType);
        (ServerId, Position, ServerRadius) = (serverData.serverId, serverData.position, serverData.radius);
        _spawnReason = spawnReason;
        _lastUpdate = GameClock.RealTime;
        isNeedCalcCullFog = true;
        _shouldBeDestroy = _hasFailed = false;
        UpdateBattleData(serverData.battleData);
        IsAlive = true;
        IsDefeated = false;
    }

    /// <summary>Takes a change of which the server told. Kinds add those that only they know.</summary>
    public virtual void Update(FieldObjectUpdateData update)
    {
        switch (update)
        {
            case UpdateTroopBattleData battle:
                UpdateBattleData(battle.battleData);
                break;
            case UpdateTargetOnMeData targets:
                UpdateTargetOnMeData(targets.targetOnMeList);
                break;
            case UpdateRadiusData size:
                ServerRadius = size.radius;
                break;
        }
    }

    public virtual void UpdatePosition(Vector2 position) => Position = position;

    public virtual void UpdateAllianceId(long allianceId)
    {
        if (AllianceId == allianceId)
            return;
        AllianceId = allianceId;
        OnAllianceIdChanged.Raise(allianceId);
    }

    /// <summary>Lets go of everything: the object goes back to its pool.</summary>
    public virtual void Clear(EDestroyReason reason)
    {
        IsAlive = false;
        DespawnComponent(IsDefeated ? EObjectDespawnReason.Defeat : EObjectDespawnReason.FieldDespawn);
        ForgetBattles();
        AllianceId = 0;
    }

    /// <summary>For objects that only this client knows of: they go with their next update.</summary>
    [Listed]
    public void ReserveToRemove() => _shouldBeDestroy = true;

    /// <summary>Whether it is to be shown now.</summary>
    public virtual bool NeedToSpawn()
    {
        var game = FieldGame.Current;
        if (!game.CanSpawn(FieldObjectDataType))
            return false;
        if (CheckMine(true))
            return true;
        var camera = CameraManager.Instance;
        if (camera.IsFilterView && ShouldDespawnInFilterView)
            return false;
        var isInView = ForcedTutorialBattleManager.IsBattleAhead || camera.isInCullingOptimazionVPRect(new Vector3(GetWorldPosition(), 0));
        return isInView && !IsHiddenByFog();
    }

    protected bool IsHiddenByFog() => ShouldBeOccludedByFog && CameraManager.Instance.HasFogInField() && !IsOutOfFog(FieldGame.Current);

    protected virtual bool ShouldDespawnInFilterView => true;
    protected virtual bool ShouldBeOccludedByFog => true;

    /// <summary>Gives it a view. False when it has one already.</summary>
    public virtual bool SpawnComponent(EObjectSpawnReason reason)
    {
        if (IsComponentSpawned)
            return false;
        IsComponentSpawned = true;
        FieldGame.Current.Spawn(this, reason);
        return true;
    }

    public virtual void DespawnComponent(EObjectDespawnReason reason)
    {
        if (!IsComponentSpawned)
            return;
        FieldGame.Current.Despawn(this, reason);
        IsComponentSpawned = false;
    }

    /// <summary>Nothing new appears while the camera dives down.</summary>
    public void UpdateSpawnState(EObjectSpawnReason spawnReason, EObjectDespawnReason despawnReason)
    {
        if (!NeedToSpawn())
            DespawnComponent(despawnReason);
        else if (!IsComponentSpawned && !CameraManager.Instance.CameraActionZoomIn)
            SpawnComponent(spawnReason);
    }

    /// <summary>Looks whether the object is to be shown. What goes wrong is this object's trouble alone.</summary>
    internal void Update_Manageble()
    {
        if (!IsAlive)
            return;
        try
        {
            EndSilentBattle();
            UpdateSpawnState(_spawnReason, EObjectDespawnReason.OutOfViewSync);
        }
        catch (Exception e)
        {
            Fail(e);
        }
        _spawnReason = EObjectSpawnReason.InOfViewSync;
        if (_shouldBeDestroy)
            FieldObjectContextManager.Instance.DestroyFieldObject(ObjectId, EDestroyReason.OutOfViewSync);
    }

    /// <summary>Lets the time pass for it since the last call.</summary>
    internal void HandleUpdate_Manageble()
    {
        if (!IsAlive)
            return;
        var now = GameClock.RealTime;
        var seconds = (float)(now - _lastUpdate);
        _lastUpdate = now;
        try
        {
            HandleUpdateAsync(seconds);
        }
        catch (Exception e)
        {
            Fail(e);
        }
    }

    protected virtual void HandleUpdateAsync(float seconds) { }

    private bool IsOutOfFog(FieldGame game)
    {
        var here = GetWorldPosition();
        if (!isNeedCalcCullFog && Vector2.DistanceSquared(here, _fogCheckedAt) < FogCheckDistance * FogCheckDistance)
            return _isOutOfFog;
        isNeedCalcCullFog = false;
        _fogCheckedAt = here;
        _isOutOfFog = game.IsAreaVisible(here, ServerRadius);
        return _isOutOfFog;
    }

    // Once is enough: the next frame would tell the same.
    private void Fail(Exception e)
    {
        if (!_hasFailed)
            Log.Exception(e, $"{GetType().Name} {ObjectId}");
        _hasFailed = true;
    }
}
