namespace Realm;

/// <summary>A player's VIP standing.</summary>
[Kept]
public sealed class Vip
{
    public long Points;
}
