namespace NetworkMessage;

/// <summary>
/// Marks a partial class as a message. Its public fields are sent in their order; the code that reads and writes them is generated.
/// </summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class MessageAttribute : Attribute
{
    /// <summary>The message that the server sends in reply to this request. Until it arrives, the request can't be sent again.</summary>
    public Type? Reply { get; set; }

    /// <summary>The message's id, where it is not the one computed from the class's name.</summary>
    public ushort Id { get; set; }

    /// <summary>
    /// Whether the client neither counts nor acknowledges this message of the server. A broken session can then resume without it.
    /// </summary>
    public bool IgnoreReconnect { get; set; }

    /// <summary>
    /// The least time between two sendings of this message, in milliseconds. Only the client's requests for rankings keep to it.
    /// </summary>
    public int Gap { get; set; }
}

/// <summary>
/// Marks a class as a record, which messages and mail documents carry. Its public fields are sent in their order, after those of its base
/// class.
/// </summary>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Struct)]
public sealed class RecordAttribute : Attribute
{
    /// <summary>
    /// Whether the record's type number is sent before its fields. A field can then hold any class derived from the declared one.
    /// </summary>
    public bool Tagged { get; set; }

    /// <summary>The record's type number, where it is not the one computed from the class's name.</summary>
    public ushort Id { get; set; }

    public CopyKind Copy { get; set; }
}

public enum CopyKind
{
    None,
    Clone,

    /// <summary>The record can be cloned, or copied into an existing record of its class.</summary>
    CloneAndCopyTo,
}

/// <summary>Sets how a record's copy treats this field, where that differs from the usual way for the field's type.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class CopiedAttribute(FieldCopy how) : Attribute
{
    public FieldCopy How => how;
}

public enum FieldCopy
{
    /// <summary>The copy refers to the same list or record.</summary>
    Shared,

    /// <summary>The copy gets a new list with clones of the records.</summary>
    Cloned,

    /// <summary>The field is not copied: it keeps the value that it has in a new record.</summary>
    Left,
}

/// <summary>Marks a field whose value is hidden in logs, such as a token.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class SecretAttribute : Attribute;

/// <summary>Marks a request that a guest may send, which is a player who looks into another kingdom.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class AllowGuestAttribute : Attribute;

/// <summary>Marks a message that is neither counted nor acknowledged, such as those that set up or resume a session.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class IgnoreFlowControlAttribute : Attribute;
