using System.Numerics;

namespace Verdanth;

/// <summary>
/// One object on the map, whether it is drawn or not. `FieldObjectContextManager` creates, finds and removes these objects. While an object
/// is drawn, the component that draws it listens to the object's signals.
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

    // Map units that an object moves before the fog over it is checked again.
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

    /// <summary>The world that the object belongs to.</summary>
    public int ServerId { get; private set; }

    /// <summary>The position in the server's last message. `GetWorldPosition` returns where the object is shown.</summary>
    public Vector2 Position { get; private set; }

    public float ServerRadius { get; protected set; }

    /// <summary>The id of the owner's alliance; 0 without one.</summary>
    public long AllianceId { get; private set; }

    /// <summary>Whether the instance is in use for an object on the map. False before `InitData` and after `Clear`.</summary>
    public bool IsAlive { get; private set; }

    /// <summary>Whether there is a component that draws the object.</summary>
    public bool IsComponentSpawned { get; private set; }

    /// <summary>Returns the radius at which the object is drawn; null while it is not drawn.</summary>
    public Func<float>? GetRadius { get; set; }

    /// <summary>Whether the fog over the object must be checked again.</summary>
    public bool isNeedCalcCullFog { get; set; }

    public Signal<long> OnAllianceIdChanged { get; } = new();

    public long GetObjectId() => ObjectId;

    public long GetIdentification() => ViewId;

    /// <summary>
    /// The id by which `FieldObjectManager` finds the component that draws the object. It is usually the object's id. Some kinds use
    /// another number, since the component of a different object may already have that id.
    /// </summary>
    public virtual long ViewId => ObjectId;

    public EFieldObjectType GetObjectType() => FieldObjectType;

    public virtual Vector2 GetWorldPosition() => Position;

    public virtual int GetLevel() => 1;

    public virtual string? GetSubTypeString() => null;

    /// <summary>
    /// Returns the object's name as the player reads it. For a city, for example, this is the owner's name after the initials of the
    /// owner's alliance.
    /// </summary>
    public virtual string GetName() => "";

    /// <summary>Returns the object's name without its level, for texts that show the level separately.</summary>
    public virtual string GetNameBesideLevel() => GetName();

    public float GetClientRadius() => GetRadius?.Invoke() ?? 0;

    public virtual float GetBattleRadius() => ServerRadius;

    /// <summary>The level of the city that the object comes from; null when it comes from none.</summary>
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

    /// <summary>Applies a change from the server. Derived classes handle the changes that only their kind has.</summary>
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

    /// <summary>Resets the instance, so that it can be used for another object.</summary>
    public virtual void Clear(EDestroyReason reason)
    {
        IsAlive = false;
        DespawnComponent(IsDefeated ? EObjectDespawnReason.Defeat : EObjectDespawnReason.FieldDespawn);
        ResetBattles();
        AllianceId = 0;
    }

    /// <summary>Makes the object disappear at its next update. Only for objects that this client has made itself.</summary>
    [Listed]
    public void ReserveToRemove() => _shouldBeDestroy = true;

    /// <summary>Whether the object should be drawn now.</summary>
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

    /// <summary>Creates the component that draws the object. Returns false when there already is one.</summary>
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

    /// <summary>
    /// Creates or removes the component that draws the object, as `NeedToSpawn` says. None is created while the camera zooms in by itself.
    /// </summary>
    public void UpdateSpawnState(EObjectSpawnReason spawnReason, EObjectDespawnReason despawnReason)
    {
        if (!NeedToSpawn())
            DespawnComponent(despawnReason);
        else if (!IsComponentSpawned && !CameraManager.Instance.CameraActionZoomIn)
            SpawnComponent(spawnReason);
    }

    /// <summary>Checks whether the object should be drawn. An error is logged and doesn't stop the other objects.</summary>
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

    /// <summary>Moves the object as far as it gets in the time since the last call.</summary>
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

    // Logs only the first error of an object, since the same error would come back in every frame.
    private void Fail(Exception e)
    {
        if (!_hasFailed)
            Log.Exception(e, $"{GetType().Name} {ObjectId}");
        _hasFailed = true;
    }
}
