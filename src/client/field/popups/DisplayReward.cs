using NetworkMessage;

namespace Verdanth;

/// <summary>A reward that a panel lists for its object.</summary>
public readonly record struct DisplayReward(int Index, EStuffType Type, string Id, long Amount);
