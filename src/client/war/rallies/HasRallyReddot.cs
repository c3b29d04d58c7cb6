using DataCenter;

namespace Verdanth;

/// <summary>The badge with the number of rallies of the player's alliance and against it.</summary>
public sealed record HasRallyReddot : ReddotHandler
{
    public override int Internal_Evaluate() =>
        ContentsManager.Instance.TryCheckUnlock(EContentsType.Alliance) && AllianceManager.Instance.IsJoined
            ? RallyManager.Instance.HasReddot
            : 0;
}
