namespace Verdanth;

/// <summary>Marks a member that the game's design names but no code uses yet. Remove the mark once something uses the member.</summary>
[AttributeUsage(AttributeTargets.Method | AttributeTargets.Property | AttributeTargets.Field)]
public sealed class ListedAttribute : Attribute;
