namespace Verdanth;

/// Each attack on it costs action points.
public interface INeedActionPoint
{
    int NeedActionPoint { get; }
}
