using System.Numerics;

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

    /// <summary>The distance between the middles of two digits, in map units before the number is scaled.</summary>
    public float Spacing { get; private set; } = 0.5f;

    /// <summary>The colour of losses on the player's side.</summary>
    public Color OwnLossTextColor { get; private set; } = Color.White;

    /// <summary>
    /// If a troop loses more than this part of its maximum of soldiers to a normal attack, the number looks like that of a skill.
    /// </summary>
    public float LargeLoss { get; private set; } = 1;

    public Map<EBattleFloatingCategory, Look> Looks { get; private set; } = [];

    /// <summary>The look of one category's numbers. Lengths are in formation units.</summary>
    [Inline]
    public sealed class Look
    {
        public Color TextColor = Color.White;

        /// <summary>
        /// The distance from the point where an object's numbers begin (`BattleTop`) to this number. x points away from the object's
        /// enemies. Not used for armies, whose numbers begin beside their figures.
        /// </summary>
        public Vector2 Offset;

        /// <summary>How far the number moves away from the enemies while it shows.</summary>
        public float Drift;

        /// <summary>How far the number rises while it shows.</summary>
        public float Rise;

        /// <summary>Whether the number has a minus, and not a plus.</summary>
        public bool IsDamage;

        public float DefaultScale = 1;

        /// <summary>How much the number grows for a moment, as a fraction of its size.</summary>
        public float ScalePower;
    }
}
