using DataCenter;

namespace Verdanth;

/// <summary>Counts 1 for a part of the game that has just been unlocked, until the player has opened it.</summary>
public sealed record HasHudReddotForContentsType : ReddotHandler
{
    public EContentsType ContentsType { get; set; }

    public override int Internal_Evaluate() => ContentsManager.Instance.CheckHudReddot(ContentsType) ? 1 : 0;

    public override bool IsQuiet => true;
}

/// <summary>Counts 1 for a free refill of action points, until the player has seen it.</summary>
public sealed record HasReddotPointFromFreeCharge : ReddotHandler
{
    public EPointType pointType { get; set; } = EPointType.ActionPointFreeChargeCount;

    public override int Internal_Evaluate() =>
        MyCharacterContextManager.Instance.GetResourceAmount(pointType) >= 1
        && !OrvekPlayerPrefs.HasUnique(OrvekPlayerPrefsKey.SeenFreeActionPoints)
            ? 1
            : 0;

    /// <summary>A player with full action points cannot take the refill, so the badge is not red then.</summary>
    public override bool IsQuiet => new ActionPointOffer(IsFreeCharge: true).Refusal is not null;
}
