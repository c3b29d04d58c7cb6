namespace Realm;

/// <summary>When the kingdom's chronicle began: some days before the world.</summary>
[Kept]
public sealed class ChronicleBeginning
{
    public DateTime Time;
}
