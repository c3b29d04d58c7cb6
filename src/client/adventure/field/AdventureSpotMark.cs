using System.Numerics;
using Engine;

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
    private WorldSprite _mark = null!;

    private TroopSlot? _slot;
    private float _shownSize;

    private float WantedSize => _slot?.Placement is null ? 0 : 1;

    public void SetSlot(TroopSlot slot)
    {
        _slot = slot;
        Show(WantedSize);
    }

    protected override void OnFrame()
    {
        if (_shownSize != WantedSize)
            Show(_shownSize + Math.Clamp(WantedSize - _shownSize, -Speed * TimeUtil.DeltaTime, Speed * TimeUtil.DeltaTime));
    }

    private void Show(float size)
    {
        _shownSize = size;
        _mark.Alpha = float.Lerp(EmptyAlpha, 1, size);
        _mark.Owner.LocalScale = new Vector3(float.Lerp(EmptySize, 1, size));
    }
}
