namespace Verdanth;

/// <summary>A season has been announced, and the player has not looked yet.</summary>
public sealed record HasSVSInfoReddot : ReddotHandler
{
    public override int Internal_Evaluate() => SVSInfoManager.Instance.ChangedStandby ? 1 : 0;
}
