namespace NetworkMessage;

public delegate SharedRecord? RecordReading(ref WireReader reader);

/// <summary>A record class with its type number, which travels only with tagged records.</summary>
public sealed record RecordInfo(Type Type, ushort Id, bool Tagged, RecordReading Read, Func<SharedRecord> Create);

/// <summary>Every record class, for whatever has to go through them all.</summary>
public static partial class RecordRegistry
{
    public static IReadOnlyList<RecordInfo> All { get; } = Build();
}
