using System.Numerics;

namespace Verdanth;

// By night two figures of an army carry torches. In a camp the fire gives enough light.
public partial class BattleTroop
{
    // From a figure's feet to the hand that holds the torch, as fractions of the figure's height.
    private static readonly Vector2 Hand = new(0.3f, 0.34f);

    // The army's two torches. Each lights the ground below it.
    [Required]
    private WorldSprite _torch,
        _otherTorch;

    private void CarryTorches()
    {
        var glow = WorldView.Current.Glow;
        var (first, last) = glow > 0 && !IsAtCamp() && TroopAppearance is { } appearance ? appearance.FindTorchbearers() : default;
        Carry(_torch, first, glow);
        Carry(_otherTorch, last, glow);
    }

    private static void Carry(WorldSprite torch, Trooper? bearer, float glow)
    {
        torch.Owner.Active = bearer is { IsSeen: true, IsBehind: false };
        if (bearer is null)
            return;
        torch.Alpha = glow;
        torch.Owner.LocalPosition = bearer.Owner.LocalPosition + new Vector3(Hand * bearer.Height, 0);
    }
}
