namespace NetworkMessage;

/// <summary>A message: a partial class whose public fields, in order, are its bytes. Everything else about it is generated.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class MessageAttribute : Attribute
{
    /// <summary>The one message that answers this request. While it is awaited, no second request for it goes out.</summary>
    public Type? Reply { get; set; }

    /// <summary>Replaces the id that the name gives.</summary>
    public ushort Id { get; set; }

    /// <summary>Left out of the counting that lets a session resume.</summary>
    public bool IgnoreReconnect { get; set; }

    /// <summary>The least time between two sendings, in milliseconds.</summary>
    public int Gap { get; set; }
}

/// <summary>A record that messages and mail documents carry: public fields in wire order, those of its base first.</summary>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Struct)]
public sealed class RecordAttribute : Attribute
{
    /// <summary>Its type number travels in front of it, so a field may hold any record derived from the declared one.</summary>
    public bool Tagged { get; set; }

    /// <summary>Replaces the type number that the name gives.</summary>
    public ushort Id { get; set; }

    public CopyKind Copy { get; set; }
}

public enum CopyKind
{
    None,
    Clone,

    /// <summary>Can also overwrite an existing record of its class.</summary>
    CloneAndCopyTo,
}

/// <summary>How a copy treats this field, where it differs from what the field's type does by itself.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class CopiedAttribute(FieldCopy how) : Attribute
{
    public FieldCopy How => how;
}

public enum FieldCopy
{
    /// <summary>The copy holds the very same list or record.</summary>
    Shared,

    /// <summary>The copy's list is its own and its records are clones.</summary>
    Cloned,

    /// <summary>The copy keeps what a new record holds.</summary>
    Left,
}

/// <summary>Never shown in a log.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class SecretAttribute : Attribute;

/// <summary>A guest may send this request.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class AllowGuestAttribute : Attribute;

/// <summary>Stays outside the acknowledged flow of a session that can resume.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class IgnoreFlowControlAttribute : Attribute;
