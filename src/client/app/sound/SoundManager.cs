using Engine;

namespace Verdanth;

/// <summary>
/// Music, ambience and effects of the running game. Scenes and map objects say what could sound; from how far away, and by day
/// or by night, it may be heard is each sound's own condition.
/// </summary>
public sealed partial class SoundManager : ComponentSingleton<SoundManager>
{
    /// <summary>What `RowOf` calls the ids of sounds.</summary>
    public const string Ids = "Sounds";

    private const int FramesBetweenViews = 15;

    private readonly BGMManagement _bgm = new();
    private readonly AmbienceManagement _ambience = new();
    private readonly SFXManagement _sfx = new();
    private BGMBase? _sceneBGM;
    private AmbienceSoundBase? _sceneAmbience;

    public FieldEnvironment.EDayNNight NowDayNNight { get; private set; }

    /// <summary>A screen of the interface stands before the map: nothing of it is heard.</summary>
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
        if (GameClock.Frame % FramesBetweenViews == 0)
            _sfx.FollowView(CameraManager.Instance.ViewBox2D);
    }

    protected override void OnDestroyed()
    {
        _listeners.Clear();
        Audio.Music.Stop();
        Audio.Ambience.Stop();
    }

    /// <summary>Takes over what the player has set; the start does so before there is a manager.</summary>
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

    /// <summary>Effects are not registered: they are played.</summary>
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

    /// <summary>The music and the ambience that a scene names.</summary>
    public void RegisterSceneSound(DataCenter.Sound.DataNode row)
    {
        _sceneBGM = _bgm.Play(row.BgmId);
        _sceneAmbience = _ambience.Play(row.AmbId);
    }

    /// <summary>The music of a commander's people and the commander's own ambience. What sounds already goes on without a break.</summary>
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

    /// <summary>An effect by its id, until it ends or `StopSound`.</summary>
    public void PlaySound([RowOf(Ids)] string soundId) => _sfx.Play(soundId);

    public void StopSound(string soundId) => _sfx.Stop(soundId);

    public void OnDayChanged(FieldEnvironment.EDayNNight dayNNight)
    {
        NowDayNNight = dayNNight;
        _bgm.NeedToRefresh = _ambience.NeedToRefresh = true;
    }

    private void OnLodChanged(ELevelOfDetail level) => _bgm.NeedToRefresh = _ambience.NeedToRefresh = _sfx.NeedToRefresh = true;
}
