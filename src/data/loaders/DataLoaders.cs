namespace DataCenter;

/// One loader for each table, in the one order of all tables.
public sealed partial class DataLoaders
{
    internal TableLoader[] All { get; }
}
