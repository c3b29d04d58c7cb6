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

    /// <summary>A tag matches its ancestors and its descendants, in any case of letters.</summary>
    public ETagCompareResult CompareWithTag(ORVEKGameplayTag other)
    {
        for (var i = 0; i < Depth && i < other.Depth; i++)
            if (!Path[i].Equals(other.Path[i], StringComparison.OrdinalIgnoreCase))
                return ETagCompareResult.Mismatch;
        return ETagCompareResult.Match;
    }

    /// <summary>The tag down to that depth, counted from 0; the empty tag for a negative one.</summary>
    public ORVEKGameplayTag GetSubPath(int depthIndex) => new(string.Join('.', Path, 0, Math.Clamp(depthIndex + 1, 0, Depth)));

    /// <summary>Unlike the comparison, equality minds the case of letters.</summary>
    public bool Equals(ORVEKGameplayTag? other) => other?.TagValue == TagValue;

    public override bool Equals(object? obj) => Equals(obj as ORVEKGameplayTag);

    public override int GetHashCode() => TagValue.GetHashCode();

    public override string ToString() => TagValue;
}
