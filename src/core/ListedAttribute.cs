namespace Verdanth;

/// <summary>The game's design names this member, and nothing uses it yet. The mark goes when something does.</summary>
[AttributeUsage(AttributeTargets.Method | AttributeTargets.Property | AttributeTargets.Field)]
public sealed class ListedAttribute : Attribute;
