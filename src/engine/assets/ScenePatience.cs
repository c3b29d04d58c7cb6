namespace Engine;

/// <summary>
/// Limits how long the game waits for the pictures of a scene or window: as long as more of them arrive, but at most `MostSeconds`. A
/// picture that never arrives does not lock the player out.
/// </summary>
public sealed class ScenePatience
{
    private const double SecondsAfterLastPicture = 6;
    private const double MostSeconds = 20;

    private readonly double _since = GameClock.RealTime;

    public bool IsOver =>
        GameClock.RealTime > Math.Min(Math.Max(_since, Assets.PicturesCameAt) + SecondsAfterLastPicture, _since + MostSeconds);
}
