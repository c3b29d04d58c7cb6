namespace Realm;

/// <summary>The time up to which the resource fields' yield has been paid into the alliances' storages.</summary>
[Kept]
public sealed class FieldBook
{
    public DateTime Since;
}
