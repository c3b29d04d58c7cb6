using System.Numerics;
using DataCenter;

namespace Verdanth;

/// <summary>A film with subtitles, which fade in and out at their times in the film.</summary>
public sealed class UIVideo : Component
{
    private readonly Queue<(float Start, string TextId)> _fadeInSubtitles = new();
    private readonly Queue<float> _fadeOutTimes = new();
    private readonly TweenSlot _tween = new();
    private VideoPlayer? _videoPlayer;
    private SceneObject? _renderTargetRect;
    private UIORVEKText? _txtzSubtitle;
    private float _fadeTime = 0.5f;
    private bool _bPlay;

    /// <summary>Whether film and subtitles are paused.</summary>
    public bool IsPaused
    {
        get => _videoPlayer is { IsPaused: true };
        set => _videoPlayer?.IsPaused = value;
    }

    /// <summary>True when the last subtitle is over and only the film's final frame is still shown.</summary>
    public bool IsTold => _bPlay && _fadeOutTimes.Count == 0;

    /// <summary>
    /// Plays the film and calls `action` at its end. Calls it at once if there is no video player, and never if the film is stopped.
    /// </summary>
    public void PlayDone(Action action) => Run(token => PlayVideo(action, token));

    /// <summary>Sets the film to play next.</summary>
    public void SetSource(string url)
    {
        if (_videoPlayer is not null)
            _videoPlayer.Url = url;
    }

    /// <summary>Adds the subtitles of a row of `SubtitleSetting` to those that are already scheduled.</summary>
    public void SetSubtitleID(string id)
    {
        foreach (var subtitle in DataManager.Instance.SubtitleSetting.GetDataNode(id)?.SubtitlesList ?? [])
        {
            _fadeInSubtitles.Enqueue((subtitle.StartSec, subtitle.StringStoryId));
            _fadeOutTimes.Enqueue(subtitle.EndSec - _fadeTime);
        }
    }

    /// <summary>Stops the film. This object can play no other film afterwards.</summary>
    public void StopVideo()
    {
        _bPlay = false;
        _videoPlayer?.Stop();
        _videoPlayer = null;
    }

    protected override void OnFrame()
    {
        if (!_bPlay || _videoPlayer is not { } player)
            return;
        KeepShape(player);
        Check(player.Time);
    }

    // Keeps the film's proportions, and all of it in sight, on a screen of any shape.
    private void KeepShape(VideoPlayer player)
    {
        var ratio = Screen.Size.X / Screen.Size.Y / (player.Size.X / player.Size.Y);
        _renderTargetRect?.LocalScale = new Vector3(MathF.Min(1, 1 / ratio), MathF.Min(1, ratio), 1);
    }

    /// <summary>Shows and hides the subtitles that are due at this time of the film, in seconds.</summary>
    public void Check(double time)
    {
        if (_fadeInSubtitles.TryPeek(out var next) && time >= next.Start)
        {
            _fadeInSubtitles.Dequeue();
            if (_txtzSubtitle is not { } text)
                return;
            text.Text = StringTable.GetTutorialStringByRawId(next.TextId);
            text.Owner.Active = true;
            Fade(text, 0, 1);
        }
        if (_fadeOutTimes.TryPeek(out var end) && time >= end)
        {
            _fadeOutTimes.Dequeue();
            if (_txtzSubtitle is { } text)
                Fade(text, 1, 0);
        }
    }

    private void Fade(UIORVEKText text, float from, float to) =>
        _tween.Start(() =>
            Tween.Float(Use, () => text.Color.A, alpha => text.Color = text.Color.WithAlpha(alpha), to, _fadeTime).From(from)
        );

    private async Task PlayVideo(Action action, CancellationToken token)
    {
        if (_videoPlayer is { } player)
        {
            player.Prepare();
            // Waits until the film can be seen, so that the player does not miss its beginning.
            await Wait.Until(() => player.IsPrepared && !Screen.KeepsPicture, token);
            KeepShape(player);
            player.Play();
            _bPlay = true;
            await Wait.NextFrame(token);
            await Wait.Until(() => !_bPlay || player.Time >= player.Length, token);
            if (!_bPlay)
                return;
        }
        action();
    }
}
