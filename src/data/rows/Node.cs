namespace DataCenter;

/// <summary>
/// A table's root, a row, or a part of a row. Derived classes only declare their members; the code that reads and writes them is generated.
/// </summary>
public abstract class Node
{
    internal abstract void Read(ref RowReader row);
    internal abstract void Write(ref RowWriter row);
    internal abstract void Read(SheetReader row);
}

/// <summary>A row with a key, by which its list gets a dictionary.</summary>
public interface IKeyed<out TKey>
{
    TKey Key { get; }
}

/// <summary>A row with a second key, by which its list gets another dictionary.</summary>
public interface IIndexed<out TKey>
{
    TKey Index { get; }
}

/// <summary>A cost or a reward: what it is and how much of it.</summary>
public interface IStuff
{
    EStuffType StuffType { get; }
    string StuffId { get; }
    long StuffAmount { get; }
}

/// <summary>One change to a stat.</summary>
public interface IStatEntry
{
    string StatId { get; }
    string StatValue { get; }
    EStatRange StatRange { get; }
    EStatReason StatReason { get; }
}
