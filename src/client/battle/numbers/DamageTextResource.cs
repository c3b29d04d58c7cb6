using System.Numerics;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>How the numbers of a fight look.</summary>
public sealed class DamageTextResource : AssetSingleton<DamageTextResource>
{
    [Required]
    public AssetRef<Template> DamageTextTemplate { get; private set; }

    /// <summary>The digits 0 to 9, then plus and minus.</summary>
    [Required]
    public List<Sprite> NumberSprites { get; private set; } = [];

    public int OneFrameCreationCount { get; private set; } = 3;

    /// <summary>Between the middles of two glyphs, in the number's own units.</summary>
    public float Spacing { get; private set; } = 0.5f;

    /// <summary>What ordinary blows take from the player's own has a colour of its own.</summary>
    public Color OwnLossTextColor { get; private set; } = Color.White;

    /// <summary>An ordinary blow that takes this part of all soldiers looks like a skill's.</summary>
    public float LargeLoss { get; private set; } = 1;

    public Map<EBattleFloatingCategory, Look> Looks { get; private set; } = [];

    /// <summary>The numbers of one category. Lengths are units of a formation.</summary>
    [Inline]
    public sealed class Look
    {
        public Color TextColor = Color.White;

        /// <summary>Over a place: from where its losses rise; x is away from its enemies.</summary>
        public Vector2 Offset;

        /// <summary>How far it goes away from the enemies in its life.</summary>
        public float Drift;

        /// <summary>How far it goes up in its life.</summary>
        public float Rise;

        /// <summary>It bears a minus, not a plus.</summary>
        public bool IsDamage;

        public float DefaultScale = 1;

        /// <summary>By how much of its size it swells at first.</summary>
        public float ScalePower;
    }
}
