namespace Verdanth;

/// <summary>One of the rewards that the panel of a map object lists.</summary>
public readonly record struct DisplayReward(int Index, EStuffType Type, string Id, long Amount);
