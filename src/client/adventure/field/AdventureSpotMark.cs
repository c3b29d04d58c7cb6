using System.Numerics;

namespace Verdanth;

/// <summary>
/// The ring of stones around one of the player's slots before the fight: small and faint while the slot is empty, larger with a troop.
/// </summary>
public sealed class AdventureSpotMark : Component
{
    private const float EmptySize = 0.68f;
    private const float EmptyAlpha = 0.7f;
    private const float Speed = 9;

    [Required]
    private WorldSprite _mark;

    private TroopSlot? _slot;

    // From 0, the look of an empty slot, to 1, that of a slot with a troop.
    private float _transition;

    private float TargetTransition => _slot?.Placement is null ? 0 : 1;

    public void SetSlot(TroopSlot slot)
    {
        _slot = slot;
        Show(TargetTransition);
    }

    protected override void OnFrame()
    {
        if (_transition != TargetTransition)
            Show(_transition + Math.Clamp(TargetTransition - _transition, -Speed * TimeUtil.DeltaTime, Speed * TimeUtil.DeltaTime));
    }

    private void Show(float transition)
    {
        _transition = transition;
        _mark.Alpha = float.Lerp(EmptyAlpha, 1, transition);
        _mark.Owner.LocalScale = new Vector3(float.Lerp(EmptySize, 1, transition));
    }
}
