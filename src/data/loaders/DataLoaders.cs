namespace DataCenter;

/// <summary>One loader for each table, in the one order of all tables.</summary>
public sealed partial class DataLoaders
{
    internal TableLoader[] All { get; }
}
