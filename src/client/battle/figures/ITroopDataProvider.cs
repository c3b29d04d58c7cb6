using DataCenter;

namespace Verdanth;

/// <summary>What formations and figures need to know of the troop that they draw.</summary>
public interface ITroopDataProvider
{
    EFieldObjectType GetObjectType();

    /// <summary>Returns the parent object of all figures, which moves and scales them.</summary>
    SceneObject GetTrooperBaseTransform();

    /// <summary>Returns the direction in which the troop looks, in degrees clockwise from up.</summary>
    int GetDirectionDegree();

    float GetSpeed();

    /// <summary>Whether the troop moves to another position on the map.</summary>
    bool IsMarching();

    EAppearanceType GetAppearanceType() => EAppearanceType.Default;

    /// <summary>Whether the troop is led by the boss of an adventure's stage.</summary>
    bool IsStagesBoss => false;

    /// <summary>Returns the drawing of the figure that bears the banner; null or empty for a troop without one.</summary>
    string? GetBannerManAnimationKey();

    /// <summary>Whether the figures always look up the map.</summary>
    bool FixedDirection() => false;

    /// <summary>Whether the figures sit around the fire of their camp, which lies at the troop's position.</summary>
    bool IsAtCamp() => false;

    /// <summary>
    /// Whether the troop is the player's, or fights the player or an ally. Its effects are then shown even when frames take long.
    /// </summary>
    bool ConcernsPlayer() => false;

    /// <summary>Whether the troop storms a city. Its archers then shoot over the walls.</summary>
    bool Besieges => false;

    /// <summary>Called when a figure strikes at an enemy before it.</summary>
    void OnBlow(Trooper striker) { }

    /// <summary>Called when a figure has shot at the enemy.</summary>
    void OnShot() { }

    /// <summary>The time at which the troop's fight began. The rounds of the figures' drills are counted from this time.</summary>
    double FightsFrom => 0;

    /// <summary>
    /// How far the winning side has pushed the line on which both sides meet: to the right on the map, in formation units.
    /// </summary>
    float LinesShift => 0;
}
