namespace Verdanth;

public enum ETagCompareResult
{
    Match,
    Mismatch,
}

/// <summary>A dotted name in a tree, such as "Reddot.Alliance.Store".</summary>
public sealed class ORVEKGameplayTag(string tagValue) : IEquatable<ORVEKGameplayTag>
{
    public ORVEKGameplayTag()
        : this("") { }

    public string TagValue { get; } = tagValue;
    public string[] Path { get; } = tagValue.Split('.');
    public int Depth => Path.Length;

    public static implicit operator ORVEKGameplayTag(string tagValue) => new(tagValue);

    public static implicit operator string(ORVEKGameplayTag tag) => tag.TagValue;

    /// <summary>Returns a match if the tags are equal or one is an ancestor of the other. Ignores upper and lower case.</summary>
    public ETagCompareResult CompareWithTag(ORVEKGameplayTag other)
    {
        for (var i = 0; i < Depth && i < other.Depth; i++)
            if (!Path[i].Equals(other.Path[i], StringComparison.OrdinalIgnoreCase))
                return ETagCompareResult.Mismatch;
        return ETagCompareResult.Match;
    }

    /// <summary>Returns the tag's first parts, up to the one with this index; the empty tag for a negative index.</summary>
    [Listed]
    public ORVEKGameplayTag GetSubPath(int depthIndex) => new(string.Join('.', Path, 0, Math.Clamp(depthIndex + 1, 0, Depth)));

    /// <summary>Whether both tags are the same. Unlike `CompareWithTag`, this does not ignore upper and lower case.</summary>
    public bool Equals(ORVEKGameplayTag? other) => other?.TagValue == TagValue;

    public override bool Equals(object? obj) => Equals(obj as ORVEKGameplayTag);

    public override int GetHashCode() => TagValue.GetHashCode();

    public override string ToString() => TagValue;
}
