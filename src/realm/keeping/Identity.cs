using NetworkMessage;

namespace Realm;

/// <summary>Who a character is.</summary>
[Kept]
internal sealed class Identity
{
    public long AccountId;
    public string Name = "";
    public ELanguageType Language;

    /// <summary>The features that have given it their first things, by name.</summary>
    public HashSet<string> Created = [];

    /// <summary>The features that have given it their share of the grown start, by name.</summary>
    public HashSet<string> Grown = [];
}
