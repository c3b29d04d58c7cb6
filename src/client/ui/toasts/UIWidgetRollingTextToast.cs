namespace Verdanth;

/// <summary>
/// A toast whose text runs through a narrow window from one side to the other. The toast ends when the text has left the window.
/// </summary>
public class UIWidgetRollingTextToast : UIToastMessage
{
    [Required]
    private SceneObject _maskRectTransform;

    [Required]
    private SceneObject _rollingTextTransform;
    private float _delayAfterRolling;

    protected override async Task ManageLifeTime(CancellationToken token)
    {
        var (mask, text) = (_maskRectTransform.MakeRect(), _rollingTextTransform.MakeRect());
        var (leftEdge, width) = (mask.Offset.X - mask.Width / 2, text.Width);
        _rollingTextTransform.Find<TweenPlayer>()?.Play().Forget();
        await Wait.Until(() => _rollingTextTransform.IsDead || text.Offset.X + width <= leftEdge, token);
        await UIBaseAnimation.WaitRounded(_delayAfterRolling, token);
    }
}
