namespace Verdanth;

/// <summary>A target that costs action points at each attack.</summary>
public interface INeedActionPoint
{
    int NeedActionPoint { get; }
}
