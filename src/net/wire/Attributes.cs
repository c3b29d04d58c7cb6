namespace NetworkMessage;

/// A message: a partial class whose public fields, in order, are its bytes. Everything else about it is generated.
[AttributeUsage(AttributeTargets.Class)]
public sealed class MessageAttribute : Attribute
{
    /// The one message that answers this request. While it is awaited, no second request for it goes out.
    public Type? Reply { get; set; }

    /// Replaces the id that the name gives.
    public ushort Id { get; set; }

    /// Left out of the counting that lets a session resume.
    public bool IgnoreReconnect { get; set; }

    /// The least time between two sendings, in milliseconds.
    public int Gap { get; set; }
}

/// A record that messages and mail documents carry: public fields in wire order, those of its base first.
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Struct)]
public sealed class RecordAttribute : Attribute
{
    /// Its type number travels in front of it, so a field may hold any record derived from the declared one.
    public bool Tagged { get; set; }

    /// Replaces the type number that the name gives.
    public ushort Id { get; set; }

    public CopyKind Copy { get; set; }
}

public enum CopyKind
{
    None,
    Clone,
    /// Can also overwrite an existing record of its class.
    CloneAndCopyTo,
}

/// How a copy treats this field, where it differs from what the field's type does by itself.
[AttributeUsage(AttributeTargets.Field)]
public sealed class CopiedAttribute(FieldCopy how) : Attribute
{
    public FieldCopy How => how;
}

public enum FieldCopy
{
    /// The copy holds the very same list or record.
    Shared,
    /// The copy's list is its own and its records are clones.
    Cloned,
    /// The copy keeps what a new record holds.
    Left,
}

/// Never shown in a log.
[AttributeUsage(AttributeTargets.Field)]
public sealed class SecretAttribute : Attribute;

/// A guest may send this request.
[AttributeUsage(AttributeTargets.Class)]
public sealed class AllowGuestAttribute : Attribute;

/// Stays outside the acknowledged flow of a session that can resume.
[AttributeUsage(AttributeTargets.Class)]
public sealed class IgnoreFlowControlAttribute : Attribute;
