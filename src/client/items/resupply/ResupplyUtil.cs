using NetworkMessage;

namespace Verdanth;

/// <summary>From a price that the player cannot pay to the window that helps.</summary>
public static class ResupplyUtil
{
    /// <summary>At least one of these costs is not covered.</summary>
    public static bool IsNotEnough(IEnumerable<UIStuffIcon>? resources) => resources?.Any(static icon => icon.IsNotEnough) ?? false;

    /// <summary>True when something of that price is missing: the player is then shown how to get it.</summary>
    public static bool OpenForLack(IEnumerable<(EStuffType Type, string Id, long Amount)> costs) => UIResupplyPopup.OpenForLack(costs);

    /// <summary>A tap on one cost: leads to more of it. True when it is short.</summary>
    public static bool CheckLackAmount(UIStuffIcon.DataParam cost, UIStuffIcon? icon = null) =>
        OpenForLack([(cost.Type, cost.Id, cost.Amount)]);
}
