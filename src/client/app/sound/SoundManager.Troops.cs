namespace Verdanth;

/// <summary>Plays the sounds of troops and fights. Monsters are silent, except for the sound of their full rage.</summary>
public sealed partial class SoundManager
{
    private readonly ComponentListenerHandleContainer _listeners = new();

    private void ListenToTroops()
    {
        var troops = TroopManager.Instance;
        troops.OnTroopSelected.AddListener(OnSelectTroop).AddTo(_listeners);
        var views = FieldObjectManager.Instance;
        views.OnSpawnTroop.Subscribe(Life, view => OnTroopInView((FieldObjectTroop)view.FieldObjectData!));
        views.OnDespawnTroop.Subscribe(Life, view => DespawnFieldObject(view.FieldObjectData!));
        troops.OnTroopDespawned.AddListener(DespawnFieldObject).AddTo(_listeners);
        troops
            .OnTroopStateChanged.AddListener(
                (troop, state) =>
                {
                    if (troop.IsComponentSpawned)
                        OnTroopState(troop, state);
                }
            )
            .AddTo(_listeners);
    }

    // Starts the sound of a troop that was already marching or fighting when it came into view.
    private void OnTroopInView(FieldObjectTroop troop)
    {
        if (troop.CurrentTroopState == TroopState.Attacking)
            OnStartAttack(troop);
        else if (troop.IsMovingState && !IsMonster(troop))
            _sfx.Play(troop, troop.CurrentTroopState == TroopState.Defeating ? EUnitSoundCategory.DefeatMove : EUnitSoundCategory.March);
    }

    private void OnTroopState(FieldObjectTroop troop, TroopState state)
    {
        if (state != TroopState.Attacking)
            OnStopAttack(troop);
        if (state != TroopState.Defeating)
            _sfx.Stop(troop, EUnitSoundCategory.DefeatMove, 0);
        var isMarching = state is TroopState.Moving or TroopState.ReturningHome;
        if (!isMarching && _sfx.IsPlaying(troop, EUnitSoundCategory.March))
            OnStopMarching(troop);
        if (isMarching)
            OnMarching(troop);
        else if (state == TroopState.Attacking)
            OnStartAttack(troop);
        else if (state == TroopState.Defeating)
        {
            OnDefeat(troop);
            OnDefeating(troop);
        }
    }

    public void OnStartSkill(FieldObjectCommon caster, int commanderId) => _sfx.Play(caster, ETroopSoundCategory.StartSkill, commanderId);

    public void OnRagePointFull(FieldObjectCommon source) => _sfx.Play(source, ETroopSoundCategory.RageFull);

    public void OnSelectTroop(FieldObjectTroop troop)
    {
        if (troop.IsMine())
            _sfx.Play(troop, ETroopSoundCategory.Selection);
    }

    /// <summary>
    /// Plays the commander's spoken reply when the player sends a troop out. The sound of marching only starts when the troop moves, since
    /// the server may refuse the march.
    /// </summary>
    public void OnMarchStartTroop(FieldObjectTroop troop)
    {
        if (troop.IsMine())
            _sfx.Play(troop, ETroopSoundCategory.StartMarch);
    }

    public void OnMarching(FieldObjectTroop troop)
    {
        if (!IsMonster(troop))
            _sfx.Play(troop, EUnitSoundCategory.March);
    }

    public void OnStopMarching(FieldObjectTroop troop)
    {
        if (IsMonster(troop))
            return;
        _sfx.Stop(troop, EUnitSoundCategory.March, 0);
        _sfx.Play(troop, EUnitSoundCategory.Stop);
    }

    public void OnStartAttack(FieldObjectCommon source)
    {
        if (!IsMonster(source))
            _sfx.Play(source, EUnitSoundCategory.Attack);
    }

    public void OnStopAttack(FieldObjectCommon source)
    {
        if (!IsMonster(source))
            _sfx.Stop(source, EUnitSoundCategory.Attack, 0);
    }

    public void OnDefeating(FieldObjectTroop troop)
    {
        if (!IsMonster(troop))
            _sfx.Play(troop, EUnitSoundCategory.DefeatMove);
    }

    public void OnDefeat(FieldObjectTroop troop)
    {
        if (troop is FieldObjectUserTroop && troop.IsMine())
            _sfx.Play(troop, EUnitSoundCategory.Defeat);
    }

    /// <summary>Plays the sound for a fight that the player has won or lost.</summary>
    public void OnBattleResult(bool isVictory)
    {
        if (isVictory)
            PlaySound("victory");
        else
            PlaySound("defeat");
    }

    /// <summary>Ends all sounds of an object that has left the map, or whose view has been removed.</summary>
    public void DespawnFieldObject(FieldObjectCommon source) => _sfx.UnregisterFieldOjbect(source.ObjectId);

    private static bool IsMonster(FieldObjectCommon source) => source.IsMonster;
}
