using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>Woods part around the troops that stand or march in them, so that soldiers are seen on the ground and not on the crowns.</summary>
[FrameOrder(100)]
public sealed class WoodParter : ComponentSingleton<WoodParter>
{
    // Which woods have somebody in them is looked at in so many frames; those that have are brought up to date in each.
    private const int FramesBetweenLooks = 8;

    private readonly List<Troop> _troops = [];
    private readonly List<Glade> _glades = [];
    private readonly Dictionary<DecoGroupController, PartedWood> _parted = [];
    private readonly List<DecoGroupController> _ended = [];

    /// <summary>Woods part around it until it is removed.</summary>
    public void Add(Troop troop) => _troops.Add(troop);

    public void Remove(Troop troop) => _troops.Remove(troop);

    /// <summary>The group leaves the map, or gets another look.</summary>
    public void Forget(DecoGroupController group)
    {
        if (_parted.Remove(group, out var wood))
            wood.End();
    }

    protected override void OnLateFrame()
    {
        _glades.Clear();
        foreach (var troop in _troops)
            if (troop.FindGlade() is { } glade)
                _glades.Add(glade);
        if (GameClock.Frame % FramesBetweenLooks == 0)
            PartWoods();
        _ended.Clear();
        foreach (var (group, wood) in _parted)
        {
            wood.Update(_glades, (float)GameClock.Delta);
            if (wood.IsWhole)
                _ended.Add(group);
        }
        foreach (var group in _ended)
            Forget(group);
    }

    private void PartWoods()
    {
        foreach (var group in DecoUpdater.Instance.Groups)
        {
            if (group.CanBeTrodden)
            {
                if (group.Tread(IsUnderSoldiers(group)))
                    DecoUpdater.Instance.LookAgain(group);
                continue;
            }
            if (!group.IsSeen || _parted.ContainsKey(group) || !IsNearAnybody(group))
                continue;
            if (group.Wood is not { } wood || WoodPicture.Of(wood.Sprite) is not { } picture)
                continue;
            // The trees' own page comes within the next frames.
            if (picture.Floor.IsThere)
                _parted[group] = new PartedWood(wood, picture);
            else
                picture.Floor.Expect();
        }
    }

    private bool IsUnderSoldiers(DecoGroupController group)
    {
        var place = MathUtil.SwizzleXY(group.Owner.Position);
        foreach (var glade in _glades)
            if (glade.DistanceTo(place) < group.DrawnReach)
                return true;
        return false;
    }

    private bool IsNearAnybody(DecoGroupController group)
    {
        var (place, reach) = (MathUtil.SwizzleXY(group.Owner.Position), group.DrawnReach);
        foreach (var glade in _glades)
        {
            var room = reach + glade.Reach;
            if (Vector2.DistanceSquared(place, glade.Place) < room * room)
                return true;
        }
        return false;
    }
}
