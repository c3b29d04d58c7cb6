namespace NetworkMessage;

/// <summary>
/// The base of all records that messages carry. In a new record, texts and lists are empty and record fields hold new records, so it can be
/// sent at once.
/// </summary>
public abstract class SharedRecord
{
    /// <summary>Returns the record's length in a message, in bytes. A tagged record's type number is included.</summary>
    public abstract int GetLength();

    public abstract void Write(ref WireWriter writer);

    protected internal abstract void AppendFields(LogText text);

    public override string ToString() => SharedTypeToString.GetString(this);
}

/// <summary>Selects the constructor that leaves the fields unset, for a reader that sets them all.</summary>
internal readonly struct Blank;
