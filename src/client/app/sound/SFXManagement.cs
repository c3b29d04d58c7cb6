namespace Verdanth;

/// <summary>
/// Plays sound effects: those of map objects, and others by their id. An object out of view is silent, and so is the whole map while a
/// full-screen interface hides it.
/// </summary>
public sealed class SFXManagement : SoundManagementBase
{
    /// <summary>The kinds of effects of a map object. `OneShot` and `Defeat` play once; the others go on until they are stopped.</summary>
    public enum ESfx
    {
        OneShot,
        Defeat,
        March,
        Attack,
        DefeatMove,
    }

    private readonly Dictionary<long, Sounds> _objects = [];
    private readonly Dictionary<UnitCategories, string> _unitSoundIds = [];
    private readonly Dictionary<(int CommanderId, ETroopSoundCategory Category), string> _commanderSoundIds = [];
    private readonly Dictionary<string, SFXBase> _playingSounds = [];

    private static SoundDefaultResource? Settings => SoundDefaultResource.Instance;

    /// <summary>The effects of one map object. They are dropped when the object leaves the map or its view is removed.</summary>
    private sealed class Sounds(FieldObjectCommon source)
    {
        public readonly FieldObjectCommon Source = source;
        public readonly List<SFXBase> OneShots = [];
        public readonly Dictionary<ESfx, SFXBase> Loops = [];
        public bool IsMuted,
            HasUnique;
    }

    /// <summary>Learns from the names of all sounds which commander or which soldiers make them.</summary>
    public void Initialize()
    {
        foreach (var name in Audio.Clips.SelectMany(static clip => clip.Names).Order(StringComparer.Ordinal))
        {
            if (SoundHelper.TryParseCommanderSound(name, out var commanderId, out var category))
                _commanderSoundIds[(commanderId, category)] = name;
            else if (SoundHelper.TryParseUnitSound(name, out var units))
                _unitSoundIds.TryAdd(units, name);
        }
    }

    /// <summary>Plays a commander's sound. 0 stands for the object's own commander.</summary>
    public SFXBase? Play(FieldObjectCommon source, ETroopSoundCategory category, int commanderId = 0)
    {
        var sounds = InPresentView(source);
        var hasUnique = SoundHelper.HasUnique(category);
        if (sounds.IsMuted || hasUnique && sounds.HasUnique)
            return null;
        if (commanderId == 0)
            commanderId = source.PrimaryCommanderId != 0 ? source.PrimaryCommanderId : source.SecondaryCommanderId;
        return PlayOneShot(
            sounds,
            category == ETroopSoundCategory.RageFull
                ? Settings?.RagePointFullSoundId
                : _commanderSoundIds.GetValueOrDefault((commanderId, category)),
            hasUnique
        );
    }

    /// <summary>Plays a sound of the object's soldiers.</summary>
    public SFXBase? Play(FieldObjectCommon source, EUnitSoundCategory category)
    {
        var sounds = InPresentView(source);
        if (ToSfx(category) is ESfx.OneShot or ESfx.Defeat)
            return sounds.IsMuted
                ? null
                : PlayOneShot(
                    sounds,
                    category == EUnitSoundCategory.Defeat ? Settings?.TroopDefeatSoundId : Settings?.UnitStopSoundId,
                    false
                );

        var audioId = source is FieldObjectTroop troop
            ? _unitSoundIds.GetValueOrDefault(SoundHelper.CreateUnitCategories(troop, category))
            : null;
        if (category == EUnitSoundCategory.Attack)
            audioId ??= Settings?.StayableAttackSoundId;
        if (string.IsNullOrEmpty(audioId))
            return null;
        var slot = ToSfx(category);
        if (!sounds.Loops.TryGetValue(slot, out var effect))
        {
            if (Get(audioId) is not { } made)
                return null;
            sounds.Loops.Add(slot, effect = made);
        }
        else if (effect.IsPlaying)
            return null;
        effect.AudioIdByToolkit = audioId;
        // Where the camera is too high for this effect, `RefreshInner` starts it when the camera comes down.
        if (effect.IsPlayable() && effect.Play() && sounds.IsMuted)
            effect.Pause(0);
        return effect;
    }

    /// <summary>Plays a sound by its id, unless that sound is playing already.</summary>
    public void Play(string soundId)
    {
        if (_playingSounds.ContainsKey(soundId) || Get(soundId) is not { } effect)
            return;
        _playingSounds.Add(soundId, effect);
        effect.OnStopListener.Listen(effect.Use, _ => Ended());
        if (!effect.Play())
            Ended();

        void Ended()
        {
            _playingSounds.Remove(soundId);
            Keep(effect);
        }
    }

    public void Stop(string soundId)
    {
        if (_playingSounds.TryGetValue(soundId, out var effect))
            effect.Stop();
    }

    public bool IsPlaying(FieldObjectCommon source, EUnitSoundCategory category) =>
        _objects.TryGetValue(source.ObjectId, out var sounds) && sounds.Loops.ContainsKey(ToSfx(category));

    public void Stop(FieldObjectCommon source, EUnitSoundCategory category, float fadeSec)
    {
        if (!_objects.TryGetValue(source.ObjectId, out var sounds) || !sounds.Loops.Remove(ToSfx(category), out var effect))
            return;
        effect.StopWithoutNotify(false, fadeSec);
        Keep(effect);
    }

    /// <summary>Ends all sounds of an object that has left the map, or whose view has been removed.</summary>
    public void UnregisterFieldOjbect(long objectId)
    {
        if (!_objects.Remove(objectId, out var sounds))
            return;
        foreach (var effect in sounds.OneShots)
            Keep(effect);
        foreach (var effect in sounds.Loops.Values)
            Keep(effect);
    }

    // Returns the object's effects, muted if the object is out of view now.
    private Sounds InPresentView(FieldObjectCommon source)
    {
        var sounds = Of(source);
        MuteByVisible(sounds, !IsInView(source, CameraManager.Instance.ViewBox2D), 0);
        return sounds;
    }

    /// <summary>Pauses the effects of objects that have left the view, and resumes those of objects that have entered it.</summary>
    public void FollowView(Area view)
    {
        foreach (var (_, sounds) in _objects)
            if (sounds.Loops.Count > 0)
                MuteByVisible(sounds, !IsInView(sounds.Source, view), Settings?.SfxFadeTime ?? 0);
    }

    private static bool IsInView(FieldObjectCommon source, Area view) =>
        !SoundManager.IsMapCovered && view.Grown(source.GetClientRadius()).Contains(source.GetWorldPosition());

    protected override void RefreshInner()
    {
        var fade = Settings?.SfxFadeTime ?? 0;
        foreach (var (_, sounds) in _objects)
        {
            foreach (var (_, effect) in sounds.Loops)
            {
                if (effect.IsPlaying == effect.IsPlayable())
                    continue;
                if (effect.IsPlaying)
                    effect.Stop(fade);
                else if (effect.Play(fade) && sounds.IsMuted)
                    effect.Pause(0);
            }
            foreach (var effect in sounds.OneShots)
            {
                if (effect.IsMute != effect.IsPlayable())
                    continue;
                if (effect.IsMute)
                    effect.Unmute(0);
                else
                    effect.Mute(fade);
            }
        }
    }

    private SFXBase? PlayOneShot(Sounds sounds, string? audioId, bool hasUnique)
    {
        if (string.IsNullOrEmpty(audioId) || Get(audioId) is not { } effect)
            return null;
        if (!effect.Play())
        {
            Keep(effect);
            return null;
        }
        sounds.OneShots.Add(effect);
        sounds.HasUnique |= hasUnique;
        if (!effect.IsPlayable())
            effect.Mute(0);
        effect.OnStopListener.Listen(
            effect.Use,
            _ =>
            {
                sounds.OneShots.Remove(effect);
                if (hasUnique)
                    sounds.HasUnique = false;
                Keep(effect);
            }
        );
        return effect;
    }

    // Pauses or resumes the effects that go on until they are stopped. Those that play once simply end.
    private static void MuteByVisible(Sounds sounds, bool mute, float fadeTime)
    {
        if (sounds.IsMuted == mute)
            return;
        sounds.IsMuted = mute;
        foreach (var (_, effect) in sounds.Loops)
        {
            if (mute)
                effect.Pause(fadeTime);
            else
                effect.UnPause(fadeTime);
        }
    }

    private Sounds Of(FieldObjectCommon source)
    {
        if (!_objects.TryGetValue(source.ObjectId, out var sounds))
            _objects.Add(source.ObjectId, sounds = new Sounds(source));
        return sounds;
    }

    private static SFXBase? Get(string audioId)
    {
        if (
            Settings?.SFXBase is not { } template
            || ObjectPoolManager.Instance.Get<SFXBase>(template, SoundManager.Instance.Owner) is not { } effect
        )
            return null;
        effect.AudioIdByToolkit = audioId;
        return effect;
    }

    private static void Keep(SFXBase effect)
    {
        if (effect.IsAlive())
            ObjectPoolManager.Instance.Keep(effect.Owner);
    }

    private static ESfx ToSfx(EUnitSoundCategory category) =>
        category switch
        {
            EUnitSoundCategory.March => ESfx.March,
            EUnitSoundCategory.Attack => ESfx.Attack,
            EUnitSoundCategory.DefeatMove => ESfx.DefeatMove,
            EUnitSoundCategory.Defeat => ESfx.Defeat,
            _ => ESfx.OneShot,
        };
}
