using System.Numerics;
using DataCenter;
using static DataCenter.ECommanderSceneAnimationState;
using AnimationState = DataCenter.ECommanderSceneAnimationState;

namespace Verdanth;

/// <summary>
/// A commander's full-length figure, made of layers that clips move. On a stage it breathes, and a tap makes it gesture and speak.
/// </summary>
public sealed class Commander3D : Component
{
    /// <summary>
    /// A line of speech, which starts `Time` seconds after the start of its gesture. `Id` is the line's `EventId` in the sheet
    /// `UICommanderScene`.
    /// </summary>
    [Inline]
    public sealed class EventInfo
    {
        public AnimationState State;
        public int Id;
        public float Time;
    }

    [Inline]
    public sealed class SoundEvent
    {
        public AnimationState State;

        [RowOf(SoundManager.Ids)]
        public string SoundId = "";
        public float Time;
    }

    private readonly Lifetime _playTimers = new(),
        _sounds = new();

    // Plays the gestures. The clips are named like the values of `AnimationState`.
    [Required]
    private ClipPlayer _animator;
    private TweenPlayer? _blinks,
        _talks;

    // A nod, with which the figure greets the player.
    private TweenPlayer? _greets;

    // The open mouth, shown while the commander speaks or laughs.
    private Picture? _mouth;
    private CommanderParticle? _particle;
    private List<Picture> _layers = [];
    private List<EventInfo> _animationEventList = [];
    private List<SoundEvent> _soundEvents = [];

    private CommanderScene3DFullBehaviour? _stage;
    private DataCenter.UICommanderScene.DataNode? _sceneDataNode;
    private bool _firstClicked;

    /// <summary>The gesture that every tap plays; with `None`, a tap plays a random one.</summary>
    public AnimationState FixSelectAnimation { get; set; }

    /// <summary>The gesture being played; `None` while there is none, and so a tap can start one.</summary>
    public AnimationState CurrentAnimation { get; private set; }

    /// <summary>Creates a commander's figure. Returns null when the commander has no drawing, and logs a warning.</summary>
    public static Commander3D? Make(DataCenter.CommanderBasic.DataNode? row, SceneObject parent)
    {
        if (row?.FullTemplatePath is not { Length: > 0 } address)
        {
            Log.Warning($"The commander '{row?.Id}' has no figure");
            return null;
        }
        var template = Assets.Get<Template>(address);
        if (template.Value?.Make(parent) is not { } made)
        {
            template.Dispose();
            return null;
        }
        template.EndWith(made.Life);
        return made.Find<Commander3D>();
    }

    /// <summary>Puts the figure on a stage. With `greets` it nods and speaks; without, it says nothing at first.</summary>
    public void SetData(DataCenter.CommanderBasic.DataNode row, CommanderScene3DFullBehaviour stage, bool greets)
    {
        (_stage, _sceneDataNode) = (stage, DataContext.Tables.UICommanderScene.GetDataNode(row.Id));
        _blinks?.Play().Forget();
        Reset();
        PlaySound($"SFX_Commander_Spawn_{row.Id}", AudioGroup.Effects);
        Play(Idle, greets ? _animationEventList.FirstOrDefault() : null);
        if (greets)
            _greets?.Play().Forget();
    }

    /// <summary>Makes the figure breathe and blink, but not speak.</summary>
    public void Breathe()
    {
        _blinks?.Play().Forget();
        Play(Idle, null);
    }

    /// <summary>Makes the figure breathe and laugh, as a victor.</summary>
    public void Rejoice()
    {
        if (_mouth is not null)
            _mouth.Owner.Active = true;
        Play(Idle, null);
    }

    public void SetTint(Color tint) => _layers.ForEach(layer => layer.Color = tint);

    /// <summary>Plays a gesture after a tap. The first tap plays `Action`, unless `FixSelectAnimation` is set.</summary>
    public void OnSelect()
    {
        if (_stage is null || _animationEventList.Count == 0)
            return;
        var state = FixSelectAnimation;
        if (state == None)
            state = _firstClicked ? Chance.Of(_animationEventList).State : AnimationState.Action;
        _firstClicked = true;
        React(state);
    }

    public void PlayAcquireAnim() => React(Acquire);

    /// <summary>Plays the gesture with the weapon or whatever else the commander holds.</summary>
    public void PlayActionAnim() => React(AnimationState.Action);

    /// <summary>Turns the commander's effects on, also after `Clear_Scene`.</summary>
    public void Reset() => _particle?.PlayCommanderEffect(true);

    /// <summary>Ends gesture, speech and effects, when another screen opens.</summary>
    public void Clear_Scene()
    {
        (CurrentAnimation, FixSelectAnimation) = (None, None);
        _sounds.Clear();
        _talks?.Rewind();
        _particle?.PlayCommanderEffect(false);
        Play(Idle, null);
    }

    protected override void OnDestroyed()
    {
        _playTimers.Dispose();
        _sounds.Dispose();
    }

    private void React(AnimationState state)
    {
        if (CurrentAnimation != None || !_animator.Has($"{state}"))
            return;
        CurrentAnimation = state;
        var lines = _animationEventList.FindAll(one => one.State == state);
        _sounds.Clear();
        Play(state, lines.Count > 0 ? Chance.Of(lines) : null);
        After(_animator.Length($"{state}"), EndReaction);
    }

    private void EndReaction()
    {
        CurrentAnimation = None;
        Play(Idle, null);
    }

    private void Play(AnimationState state, EventInfo? line)
    {
        _playTimers.Clear();
        _animator.Play($"{state}").Forget();
        _particle?.PlayAnimationEffect(state);
        foreach (var cue in _soundEvents)
            if (cue.State == state)
                After(cue.Time, () => PlaySound(cue.SoundId, AudioGroup.Effects));
        if (line is not null)
            After(line.Time, () => Speak(state, line.Id));
    }

    private void Speak(AnimationState state, int eventId)
    {
        var info = _sceneDataNode?.AnimationInfoList.FirstOrDefault(one => one.AnimationState == state);
        var line = info?.AnimationEventInfoList.FirstOrDefault(one => one.EventId == eventId);
        if (info is null || line is null || _stage?.BallonParentList.ElementAtOrDefault(info.BallonPosIndex) is not { } anchor)
            return;
        PlaySound(line.SoundId, AudioGroup.Voice);
        _talks?.Play().Forget();
        var place = new Vector3(anchor.MakeRect().OnScreen.Centre, 0);
        CommanderManager.Instance.OnCommanderAnimationEvent.Raise(new SpeechData($"{eventId}", line.SoundId, line.TextId, place));
    }

    private void PlaySound(string id, AudioGroup group)
    {
        if (Audio.Find(id) is { } clip)
            Audio.Play(clip, group: group).EndWith(_sounds);
    }

    private void After(double seconds, System.Action action) => Util.DelayedCall(action, (float)seconds).EndWith(_playTimers);
}
