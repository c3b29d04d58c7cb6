using System.Numerics;

namespace Verdanth;

/// <summary>The small map of the tutorial's battle.</summary>
public sealed class ForcedTutorialBattleFieldContext() : FieldContextBase(EClientFieldType.ForcedTutorialBattle)
{
    /// <summary>The position of the player's city on this map.</summary>
    public Vector2 CityPosotion { get; set; }
}
