namespace NetworkMessage;

public delegate SharedRecord? RecordReading(ref WireReader reader);

/// <summary>What is known of a record's class. `Id` is its type number, which is sent only with tagged records.</summary>
public sealed record RecordInfo(Type Type, ushort Id, bool Tagged, RecordReading Read, Func<SharedRecord> Create);

/// <summary>Lists all record classes.</summary>
public static partial class RecordRegistry
{
    public static IReadOnlyList<RecordInfo> All { get; } = Build();
}
