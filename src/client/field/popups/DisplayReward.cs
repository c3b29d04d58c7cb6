using NetworkMessage;

namespace Verdanth;

/// <summary>One of the things that a panel says can be won from its object.</summary>
public readonly record struct DisplayReward(int Index, EStuffType Type, string Id, long Amount);
