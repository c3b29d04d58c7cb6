using NetworkMessage;

namespace Verdanth;

/// <summary>A character as others see it. The social id is the server that it lives on.</summary>
public sealed record CharacterContextData(
    int ProfileImageIndex,
    string Name,
    long CharacterId,
    int SocialId,
    ECivilizationType CivilizationType
)
{
    /// <summary>The one chosen at the very beginning.</summary>
    public ECivilizationType OriginalCivilizationType { get; init; } = ECivilizationType.Korea;
}
