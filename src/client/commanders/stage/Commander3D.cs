using System.Numerics;
using DataCenter;
using Engine;
using static DataCenter.ECommanderSceneAnimationState;
using AnimationState = DataCenter.ECommanderSceneAnimationState;

namespace Verdanth;

/// <summary>
/// A commander's full-length figure, in layers that a clip moves. It stands still until a stage gives it its row; then it breathes, and
/// answers a tap with a gesture and a line.
/// </summary>
public sealed class Commander3D : Component
{
    /// <summary>A line that goes with a gesture, so many seconds after its start. The id is that of the commander's scene row.</summary>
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

    /// <summary>Its clips have the names of the states.</summary>
    [Required]
    private ClipPlayer _animator = null!;
    private TweenPlayer? _blinks,
        _talks;

    /// <summary>A nod to who comes to see them.</summary>
    private TweenPlayer? _greets;

    /// <summary>The open mouth of who speaks or laughs.</summary>
    private Picture? _mouth;
    private CommanderParticle? _particle;
    private List<Picture> _layers = [];
    private List<EventInfo> _animationEventList = [];
    private List<SoundEvent> _soundEvents = [];

    private CommanderScene3DFullBehaviour? _stage;
    private DataCenter.UICommanderScene.DataNode? _sceneDataNode;
    private bool _firstClicked;

    /// <summary>What every tap plays; with `None` it is drawn by lot.</summary>
    public AnimationState FixSelectAnimation { get; set; }

    /// <summary>The gesture that runs; `None` while the figure takes taps.</summary>
    public AnimationState CurrentAnimation { get; private set; }

    /// <summary>Null, and logged, for a commander without a drawing.</summary>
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

    /// <summary>The figure steps onto a stage; unless it is about to be introduced, it greets.</summary>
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

    /// <summary>For a figure without a stage: it breathes and blinks, but says nothing.</summary>
    public void Breathe()
    {
        _blinks?.Play().Forget();
        Play(Idle, null);
    }

    /// <summary>For a victor: breathes with open eyes, and laughs.</summary>
    public void Rejoice()
    {
        if (_mouth is not null)
            _mouth.Owner.Active = true;
        Play(Idle, null);
    }

    public void SetTint(Color tint) => _layers.ForEach(layer => layer.Color = tint);

    /// <summary>A tap. The first one always brings the commander's action.</summary>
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

    /// <summary>The gesture with what the commander holds.</summary>
    public void PlayActionAnim() => React(AnimationState.Action);

    /// <summary>The view returns to the main screen.</summary>
    public void Reset() => _particle?.PlayCommanderEffect(true);

    /// <summary>The view moves on: gesture, line and effects end.</summary>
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
