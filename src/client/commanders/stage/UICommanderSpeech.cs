/*
 * Shows a commander's text in a balloon when the commander manager raises its animation event, and
 * hides it once the length of the voice has passed, by a timer kept in `_line`.
 */
using System.Numerics;
using DataCenter;

namespace Verdanth;

/// <summary>The speech balloon of the commander on the stage. It stays as long as the voice is heard.</summary>
public sealed class UICommanderSpeech : UIWidget
{
    private readonly Lifetime _line = new();

    [Required]
    private SceneObject _balloon;
    private Label? _text;

    public void Silence()
    {
        _line.Clear();
        _balloon.Active = false;
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        Silence();
        CommanderManager.Instance.OnCommanderAnimationEvent.Listen(_disposables, OnCommanderSpeech);
        _disposables.OnEnd(_line.Clear);
        _disposables.Add(UIToastManager.Instance.KeepFree(_balloon));
    }

    private void OnCommanderSpeech(SpeechData speech)
    {
        // The voice sets how long the balloon stays, so without one nothing changes and an earlier
        // balloon goes on.
        if (Audio.Find(speech.SoundId) is not { } voice)
            return;
        // Drops the previous line's timer, which would otherwise hide the new balloon too early.
        Silence();
        _text.SetTextSafe(StringTable.GetSpeechString(speech.TextId ?? ""));
        _balloon.MakeRect().Offset = Owner.MakeRect().FromScreen(new Vector2(speech.WorldPos.X, speech.WorldPos.Y));
        _balloon.Active = true;
        Util.DelayedCall(() => _balloon.Active = false, (float)voice.Seconds).EndWith(_line);
    }
}
