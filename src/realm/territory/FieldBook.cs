namespace Realm;

/// <summary>Up to when the resource fields have paid into the alliances' storages.</summary>
[Kept]
public sealed class FieldBook
{
    public DateTime Since;
}
