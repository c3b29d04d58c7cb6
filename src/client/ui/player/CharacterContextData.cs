using NetworkMessage;

namespace Verdanth;

/// A character as others see it. The social id is the server that it lives on.
public sealed record CharacterContextData(int ProfileImageIndex, string Name, long CharacterId, int SocialId, ECivilizationType CivilizationType)
{
    /// The one chosen at the very beginning.
    public ECivilizationType OriginalCivilizationType { get; init; } = ECivilizationType.Korea;
}
