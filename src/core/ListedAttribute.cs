namespace Verdanth;

/// <summary>Marks a class or member that the game's design names but nothing in the game uses yet. Remove the mark once something does.</summary>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Method | AttributeTargets.Property | AttributeTargets.Field)]
public sealed class ListedAttribute : Attribute;
