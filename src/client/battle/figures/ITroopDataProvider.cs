using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>What formations and figures need to know of the troop that they draw.</summary>
public interface ITroopDataProvider
{
    EFieldObjectType GetObjectType();

    /// <summary>The figures stand below this object, which moves and scales them all.</summary>
    SceneObject GetTrooperBaseTransform();

    /// <summary>Clockwise from up.</summary>
    int GetDirectionDegree();

    float GetSpeed();

    /// <summary>It is on its way, and its ranks go along.</summary>
    bool IsMarching();

    EAppearanceType GetAppearanceType() => EAppearanceType.Default;

    /// <summary>It is the one that a stage's enemies are led by.</summary>
    bool IsStagesBoss => false;

    /// <summary>Empty for a troop without a banner.</summary>
    string? GetBannerManAnimationKey();

    /// <summary>Its figures look up the map whatever it does.</summary>
    bool FixedDirection() => false;

    /// <summary>Its figures sit around the fire of their camp, which lies at the troop's place.</summary>
    bool IsAtCamp() => false;

    /// <summary>It is the player's, or fights the player: its effects are not dropped in slow frames.</summary>
    bool ConcernsPlayer() => false;

    /// <summary>It storms a city, over whose walls its archers shoot.</summary>
    bool Besieges => false;

    /// <summary>One of its figures strikes at an enemy, before whom it stands.</summary>
    void OnBlow(Trooper striker) { }

    /// <summary>One of its figures has shot at the enemy.</summary>
    void OnShot() { }

    /// <summary>Since then its men have fought: their drills count from there.</summary>
    double FightsFrom => 0;

    /// <summary>In units of the formation and to the right on the map: how far those who win have pushed the line on which both sides meet.</summary>
    float LinesShift => 0;
}
