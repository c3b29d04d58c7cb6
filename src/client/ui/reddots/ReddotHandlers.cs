using DataCenter;
using NetworkMessage;

namespace Verdanth;

/// <summary>A part of the game that has just been opened, until the player has been there.</summary>
public sealed record HasHudReddotForContentsType : ReddotHandler
{
    public EContentsType ContentsType { get; set; }

    public override int Internal_Evaluate() => ContentsManager.Instance.CheckHudReddot(ContentsType) ? 1 : 0;

    public override bool IsQuiet => true;
}

/// <summary>A free charge of action points, until the player has seen it.</summary>
public sealed record HasReddotPointFromFreeCharge : ReddotHandler
{
    public EPointType pointType { get; set; } = EPointType.ActionPointFreeChargeCount;

    public override int Internal_Evaluate() =>
        MyCharacterContextManager.Instance.GetResourceAmount(pointType) >= 1
        && !OrvekPlayerPrefs.HasUnique(OrvekPlayerPrefsKey.SeenFreeActionPoints)
            ? 1
            : 0;

    /// <summary>Whoever has all points cannot take it.</summary>
    public override bool IsQuiet => new ActionPointOffer(IsFreeCharge: true).Refusal is not null;
}
