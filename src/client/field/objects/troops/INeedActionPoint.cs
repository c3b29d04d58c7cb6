namespace Verdanth;

/// <summary>Each attack on it costs action points.</summary>
public interface INeedActionPoint
{
    int NeedActionPoint { get; }
}
