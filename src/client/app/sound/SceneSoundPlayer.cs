/*
 * Changes the sounds with the scene: OnSceneOpened passes the scene's id to PlaySceneSound, which
 * ends the previous scene's sounds and starts the next one's through SoundManager. Rows of type
 * Default use the map's own list of sounds, while other rows use the one pair of music and
 * ambience that SoundManager holds for a scene. SoundManager calls Initialize when it is created.
 */
using DataCenter;

namespace Verdanth;

/// <summary>Changes music and ambience whenever another full-screen interface opens, by the rows of `Sounds.xml`.</summary>
public sealed class SceneSoundPlayer : ComponentSingleton<SceneSoundPlayer>
{
    private readonly List<PlaySoundBase> _fieldSounds = [];
    private string _currentSceneId = "";

    public void Initialize() => UISceneManager.Instance.UISceneOpenedEvent.Subscribe(Life, OnSceneOpened);

    private void OnSceneOpened(ORVEKScene scene)
    {
        PlaySceneSound(scene.Node.Id);
        // RegisterSceneSoundByProxy stops the row's music or ambience where the commander's
        // differs, so the row's sounds are started first.
        if (GetSoundNode(scene.Node.Id)?.Type == ESceneSoundPlayType.Commander)
            scene.UIScene?.SetSceneSoundDataListener(SoundManager.Instance.RegisterSceneSoundByProxy);
    }

    public void PlaySceneSound(string sceneId)
    {
        if (sceneId == _currentSceneId)
            return;
        var (before, next) = (GetSoundNode(_currentSceneId), GetSoundNode(sceneId));
        _currentSceneId = sceneId;
        // Two scenes that share a sound row keep it playing without a break.
        if (next is { ContinueSound: true } && next.Id == before?.Id)
            return;

        var sounds = SoundManager.Instance;
        // UnregisterSceneSound ends whichever pair SoundManager holds, so after RegisterSceneSound
        // it would end the new one.
        if (before?.Type == ESceneSoundPlayType.Default)
            _fieldSounds.ForEach(sounds.UnregisterSound);
        else if (before is not null)
            sounds.UnregisterSceneSound();
        if (next?.Type == ESceneSoundPlayType.Default)
            FieldSounds().ForEach(sounds.RegisterSound);
        else if (next is not null)
            sounds.RegisterSceneSound(next);
    }

    /// <summary>Returns null for a scene without sounds of its own.</summary>
    public static DataCenter.Sound.DataNode? GetSoundNode(string sceneId) =>
        DataContext.Tables.Scene.GetDataNode(sceneId) is { SceneSoundId.Length: > 0 } scene
            ? DataContext.Tables.Sound.SceneNode.DataMap.GetValueOrDefault(scene.SceneSoundId)
            : null;

    // Creates the map's sounds once, and keeps them while other scenes play their own sounds.
    private List<PlaySoundBase> FieldSounds()
    {
        // Without a template the list stays empty, and the next call tries again.
        if (_fieldSounds.Count == 0 && SoundDefaultResource.Instance.FieldSounds is { } template)
            _fieldSounds.AddRange(template.Make(Owner).FindAllBelow<PlaySoundBase>());
        return _fieldSounds;
    }
}
