namespace Realm;

/// <summary>
/// Marks a part of a player or of the world that outlives the realm's run. It is written as JSON under the name of its class, with its
/// public fields and settable properties.
/// </summary>
/// <param name="filledBy">The feature whose `Create` fills a player's part. It runs again for a player whose part can't be read.</param>
[AttributeUsage(AttributeTargets.Class)]
public sealed class KeptAttribute(Type? filledBy = null) : Attribute
{
    public Type? FilledBy => filledBy;
}
