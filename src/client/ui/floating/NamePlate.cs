using System.Numerics;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>
/// The plate of a name over the map, or something else there that names make room for. Where several meet, the most important one stays and
/// the others fade.
/// </summary>
public sealed class NamePlate : Component
{
    /// <summary>From this rank on a name also gives way to soldiers and cities: those of places, monsters and troops.</summary>
    public const int LeastRank = 6;

    // On the plan of the world: the tag of a marker with no weight, which is more than any has, and the name of a land.
    private const int LightestMarker = 100;
    private const int Land = 101;

    /// <summary>Null for what never gives way.</summary>
    private AlphaGroup? _fade;

    private UIFloatingBase? _floating;

    public bool GivesWay => _fade is not null;

    /// <summary>It is only a level on the corner of an icon, and other players' names make room for it.</summary>
    public bool IsBadge { get; set; }

    /// <summary>It is no name but a sign beside one, and seen only with that.</summary>
    public bool IsBesideName { get; private set; }

    /// <summary>How clearly it is seen, from 0 to 1.</summary>
    public float Clearness
    {
        get => _fade?.Alpha ?? 1;
        set => _fade?.Alpha = value;
    }

    /// <summary>It has just come, and is not to fade in from what its last use left.</summary>
    public bool IsNew { get; set; }

    /// <summary>Whether it was seen when the names were last compared.</summary>
    public bool HasRoom { get; set; }

    /// <summary>The smallest is the most important: what never gives way. Those of one rank go by their ids, so that they never change places.</summary>
    public (int Rank, long Id) Order { get; private set; }

    public IFloatable? Target => _floating?.Target;

    /// <summary>It is seen at this point of the screen.</summary>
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
            return (place.GetObjectType() == EFieldObjectType.LokiSanctuary ? 0 : LightestMarker - marker.Weight, place.GetObjectId());
        if (target is not FieldObjectBase view)
            return (Land, 0);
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
