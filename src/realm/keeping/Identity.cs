namespace Realm;

/// <summary>Who a character is.</summary>
[Kept]
internal sealed class Identity
{
    public long AccountId;
    public string Name = "";
    public ELanguageType Language;

    /// <summary>Names of the features whose `Create` has run for this character.</summary>
    public HashSet<string> Created = [];

    /// <summary>Names of the features whose `Grow` has run for this character.</summary>
    public HashSet<string> Grown = [];
}
