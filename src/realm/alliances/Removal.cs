namespace Realm;

/// <summary>Who has removed a member from an alliance, and why.</summary>
public sealed record Removal(long RemoverId, EAllianceKickReason Reason);
