namespace DataCenter;

/// A table's root, a row, or a part of a row. Its members are declared once; reading and writing them is generated.
public abstract class Node
{
    internal abstract void Read(ref RowReader row);
    internal abstract void Write(ref RowWriter row);
    internal abstract void Read(SheetReader row);
}

/// A row that its list's map is keyed by.
public interface IKeyed<out TKey>
{
    TKey Key { get; }
}

/// A row with a second key.
public interface IIndexed<out TKey>
{
    TKey Index { get; }
}

/// A cost or a reward: what it is and how much of it.
public interface IStuff
{
    EStuffType StuffType { get; }
    string StuffId { get; }
    long StuffAmount { get; }
}

/// One change to a stat.
public interface IStatEntry
{
    string StatId { get; }
    string StatValue { get; }
    EStatRange StatRange { get; }
    EStatReason StatReason { get; }
}
