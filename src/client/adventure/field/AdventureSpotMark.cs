using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>Stones around one of the player's spots before the start: a small faint ring while it is empty, and a wide one for a troop.</summary>
public sealed class AdventureSpotMark : Component
{
    private const float EmptySize = 0.68f;
    private const float EmptyAlpha = 0.7f;
    private const float Speed = 9;

    [Required]
    private WorldSprite _mark = null!;

    private TroopSlot? _slot;
    private float _taken;

    private float Wanted => _slot?.Placement is null ? 0 : 1;

    public void SetSlot(TroopSlot slot)
    {
        _slot = slot;
        Show(Wanted);
    }

    protected override void OnFrame()
    {
        if (_taken != Wanted)
            Show(_taken + Math.Clamp(Wanted - _taken, -Speed * TimeUtil.DeltaTime, Speed * TimeUtil.DeltaTime));
    }

    private void Show(float taken)
    {
        _taken = taken;
        _mark.Alpha = float.Lerp(EmptyAlpha, 1, taken);
        _mark.Owner.LocalScale = new Vector3(float.Lerp(EmptySize, 1, taken));
    }
}
