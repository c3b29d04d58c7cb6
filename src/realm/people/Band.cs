using NetworkMessage;

namespace Realm;

/// <summary>An alliance as profiles and rankings show it.</summary>
public sealed record Band(
    long Id,
    string Name,
    string Initial,
    AllianceSymbol Symbol,
    long LeaderId,
    IReadOnlyCollection<long> Members,
    int Flags
);
