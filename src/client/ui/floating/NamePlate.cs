using System.Numerics;

namespace Verdanth;

/// <summary>
/// The area of a name over the map, or of something else that names must not cover. Where several areas overlap, the most important one
/// stays visible and the others fade.
/// </summary>
public sealed class NamePlate : Component
{
    /// <summary>
    /// The names of places, monsters and other players' troops have this rank or a higher one, which is less important. They also fade
    /// where they would cover soldiers or cities.
    /// </summary>
    public const int FirstUnimportantRank = 6;

    // On the plan of the world, the rank of a marker's name is this less the marker's weight.
    private const int WeightlessMarkerRank = 100;

    // On the plan of the world, the rank of a land's name: less important than all markers.
    private const int LandNameRank = 101;

    // Fades the name; null for what always stays visible.
    private AlphaGroup? _fade;

    private UIFloatingBase? _floating;

    public bool GivesWay => _fade is not null;

    /// <summary>Whether this is only a level on the corner of an icon. It is more important than the names of other players.</summary>
    public bool IsBadge { get; set; }

    /// <summary>Whether this is not a name but a sign beside one, which is shown only together with the name.</summary>
    public bool IsBesideName { get; private set; }

    /// <summary>The name's opacity, from 0 to 1.</summary>
    public float Opacity
    {
        get => _fade?.Alpha ?? 1;
        set => _fade?.Alpha = value;
    }

    /// <summary>
    /// Whether the name has just appeared. It then gets its opacity at once, and does not fade from that of its last use.
    /// </summary>
    public bool IsNew { get; set; }

    /// <summary>Whether there was room for the name when all names were last compared.</summary>
    public bool HasRoom { get; set; }

    /// <summary>
    /// The lowest rank is the most important one; 0 is for what always stays visible. Names of the same rank are ordered by their ids, so
    /// that they never change places.
    /// </summary>
    public (int Rank, long Id) Order { get; private set; }

    public IFloatable? Target => _floating?.Target;

    /// <summary>Whether the name is visible at this point of the screen.</summary>
    public bool IsAt(Vector2 screenPoint) => HasRoom && Owner.MakeRect().OnScreen.Contains(screenPoint);

    public void Rate() => Order = GivesWay ? Rate(Target, IsBadge) : default;

    protected override void OnActivated()
    {
        _floating = Owner.FindAbove<UIFloatingBase>();
        IsNew = true;
        HasRoom = false;
        NamePlates.Instance.Add(this);
    }

    protected override void OnDeactivated()
    {
        HasRoom = false;
        NamePlates.Instance.Remove(this);
    }

    private static (int, long) Rate(IFloatable? target, bool isBadge)
    {
        if (target is FilterMapFieldObjectBase { FilterViewData: { } place } marker)
            return (
                place.GetObjectType() == EFieldObjectType.LokiSanctuary ? 0 : WeightlessMarkerRank - marker.Weight,
                place.GetObjectId()
            );
        if (target is not FieldObjectBase view)
            return (LandNameRank, 0);
        var rank = view switch
        {
            { IsSelected: true } => 1,
            _ when view.IsMine() => 2,
            _ when view.IsInBattle() => 3,
            _ when isBadge => 4,
            City or AllianceBuilding or OccupiedBuilding => 5,
            PlaceView or MonsterTroop => 6,
            _ => 7,
        };
        return (rank, view.GetObjectId());
    }
}
