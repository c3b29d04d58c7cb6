namespace Realm;

/// <summary>The numbers that the world has given out, so that nothing new gets one that a kept thing has.</summary>
[Kept]
internal sealed class Counters
{
    public long LastId = 1000;

    /// <summary>How many characters got a name from the realm.</summary>
    public int Guests;
}
