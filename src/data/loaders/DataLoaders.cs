namespace DataCenter;

/// <summary>The loaders of all tables, in the order of the tables' numbers.</summary>
public sealed partial class DataLoaders
{
    internal TableLoader[] All { get; }
}
