namespace NetworkMessage;

/// <summary>
/// What all records share. A list field starts empty and a record field with a new record, so a record that was just
/// made can be sent; texts start as null, which travels like an empty one.
/// </summary>
public abstract class SharedRecord
{
    /// <summary>Bytes on the wire, the type number of a tagged record included.</summary>
    public abstract int GetLength();

    public abstract void Write(ref WireWriter writer);

    protected internal abstract void AppendFields(LogText text);

    public override string ToString() => SharedTypeToString.GetString(this);
}

/// <summary>Asks a constructor to leave out what a reader fills in anyway.</summary>
internal readonly struct Blank;
