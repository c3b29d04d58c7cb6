using System.Numerics;

namespace Verdanth;

/// <summary>The small map of the tutorial's battle.</summary>
public sealed class ForcedTutorialBattleFieldContext() : FieldContextBase(EClientFieldType.ForcedTutorialBattle)
{
    /// <summary>Where the player's city stands on it.</summary>
    public Vector2 CityPosotion { get; set; }
}
