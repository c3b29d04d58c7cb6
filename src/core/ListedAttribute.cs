namespace Verdanth;

/// <summary>The game's design names this member, and nothing uses it yet. The cook tells when something does, and the mark can go.</summary>
[AttributeUsage(AttributeTargets.Method | AttributeTargets.Property | AttributeTargets.Field)]
public sealed class ListedAttribute : Attribute;
