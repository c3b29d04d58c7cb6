namespace Verdanth;

/// <summary>
/// Plays music, ambience and effects. Scenes and map objects register their sounds, and each sound has its own conditions: the camera's
/// distance and the time of day.
/// </summary>
public sealed partial class SoundManager : ComponentSingleton<SoundManager>
{
    /// <summary>The argument of `[RowOf]` that marks the ids of sounds.</summary>
    public const string Ids = "Sounds";

    private const int FramesBetweenViewChecks = 15;

    private readonly BGMManagement _bgm = new();
    private readonly AmbienceManagement _ambience = new();
    private readonly SFXManagement _sfx = new();
    private BGMBase? _sceneBGM;
    private AmbienceSoundBase? _sceneAmbience;

    public FieldEnvironment.EDayNNight NowDayNNight { get; private set; }

    /// <summary>Whether a full-screen interface hides the map, whose sounds are then silent.</summary>
    public static bool IsMapCovered => CameraManager.Instance.CameraControlMode == CameraManager.ECameraControlMode.FullscreenUI;

    protected override void OnCreated()
    {
        base.OnCreated();
        ApplyOptions();
        CameraManager.Instance.CurrentLodReactive.Subscribe(Life, OnLodChanged);
        SceneSoundPlayer.Instance.Initialize();
        _sfx.Initialize();
        ListenToTroops();
        ListenToCity();
    }

    protected override void OnFrame()
    {
        _bgm.Refresh();
        _ambience.Refresh();
        _sfx.Refresh();
        if (GameClock.Frame % FramesBetweenViewChecks == 0)
            _sfx.FollowView(CameraManager.Instance.ViewBox2D);
    }

    protected override void OnDestroyed()
    {
        _listeners.Clear();
        Audio.Music.Stop();
        Audio.Ambience.Stop();
    }

    /// <summary>Applies the player's sound options. Static, since the start calls this before there is a manager.</summary>
    public static void ApplyOptions()
    {
        Audio.Muted = Options.MuteSound;
        if (!OptionsResource.TryGetInstance(out var range))
            return;
        Audio.SetDecibels(AudioGroup.Master, range.GetVolumeValue(Options.MasterVolume));
        Audio.SetDecibels(AudioGroup.Music, range.GetVolumeValue(Options.BGMVolume));
        Audio.SetDecibels(AudioGroup.Effects, range.GetVolumeValue(Options.SfxVolume));
        Audio.SetDecibels(AudioGroup.Voice, range.GetVolumeValue(Options.VoiceVolume));
    }

    /// <summary>Registers music or ambience. Effects are not registered but played directly.</summary>
    public void RegisterSound(PlaySoundBase sound)
    {
        if (sound is BGMBase music)
            _bgm.Register(music);
        else if (sound is AmbienceSoundBase ambience)
            _ambience.Register(ambience);
    }

    public void UnregisterSound(PlaySoundBase sound)
    {
        if (sound is BGMBase music)
            _bgm.Unregister(music);
        else if (sound is AmbienceSoundBase ambience)
            _ambience.Unregister(ambience);
    }

    /// <summary>Starts the music and the ambience that a scene's row names.</summary>
    public void RegisterSceneSound(DataCenter.Sound.DataNode row)
    {
        _sceneBGM = _bgm.Play(row.BgmId);
        _sceneAmbience = _ambience.Play(row.AmbId);
    }

    /// <summary>
    /// Starts the music of a commander's civilization and the commander's own ambience. A sound that plays already goes on without a break.
    /// </summary>
    public void RegisterSceneSoundByProxy(SceneSoundDataProxyBase proxy)
    {
        if (proxy is not SoundDataCommander { Data.DataNode: { } row })
            return;
        var music = _bgm.Play($"BGM_{row.CivilizationId}");
        var ambience = _ambience.Play($"AMB_{row.Id}");
        if (music != _sceneBGM)
            _bgm.Stop(_sceneBGM);
        if (ambience != _sceneAmbience)
            _ambience.Stop(_sceneAmbience);
        (_sceneBGM, _sceneAmbience) = (music, ambience);
    }

    public void UnregisterSceneSound()
    {
        _bgm.Stop(_sceneBGM);
        _ambience.Stop(_sceneAmbience);
        (_sceneBGM, _sceneAmbience) = (null, null);
    }

    /// <summary>Plays an effect by its id, until it ends or `StopSound` is called.</summary>
    public void PlaySound([RowOf(Ids)] string soundId) => _sfx.Play(soundId);

    public void StopSound(string soundId) => _sfx.Stop(soundId);

    public void OnDayChanged(FieldEnvironment.EDayNNight dayNNight)
    {
        NowDayNNight = dayNNight;
        _bgm.NeedToRefresh = _ambience.NeedToRefresh = true;
    }

    private void OnLodChanged(ELevelOfDetail level) => _bgm.NeedToRefresh = _ambience.NeedToRefresh = _sfx.NeedToRefresh = true;
}
