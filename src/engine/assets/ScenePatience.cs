namespace Engine;

/// <summary>
/// How long a scene or a window is waited for: as long as its pictures come, however slow the disk is. What never comes does not keep the player out.
/// </summary>
public sealed class ScenePatience
{
    private const double AfterLastPicture = 6;
    private const double Longest = 20;

    private readonly double _since = GameClock.RealTime;

    public bool IsOver => GameClock.RealTime > Math.Min(Math.Max(_since, Assets.PicturesCameAt) + AfterLastPicture, _since + Longest);
}
