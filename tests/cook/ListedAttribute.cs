namespace Verdanth;

/// <summary>Stands in for the game's, which compiled code is searched for.</summary>
[AttributeUsage(AttributeTargets.Method | AttributeTargets.Property)]
internal sealed class ListedAttribute : Attribute;
