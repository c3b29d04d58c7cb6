namespace Verdanth;

/// <summary>The badge for a new season that has been announced, until the player looks at it.</summary>
public sealed record HasSVSInfoReddot : ReddotHandler
{
    public override int Internal_Evaluate() => SVSInfoManager.Instance.ChangedStandby ? 1 : 0;
}
