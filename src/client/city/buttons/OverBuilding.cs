using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>What hangs over a building one above the other: its name, the bar of its work, a balloon. Near the screen's upper edge all of it moves down.</summary>
public static class OverBuilding
{
    // In units of the canvas. A building that leaves the view takes its things along.
    private const float Width = 140;
    private const float Name = 46;
    private const float Bar = 30;
    private const float Balloon = 46;
    private const float MostDrop = 110;

    /// <summary>Below the main screen's upper buttons. The building's top is at a point of the screen.</summary>
    public static Vector2 Settle(VillageObject? one, Vector2 point, Vector2 top, float unit)
    {
        var area = new Area(top.X - Width * unit / 2, top.Y, Width * unit, HeightOf(one) * unit);
        // A high building keeps its things before its own walls.
        var foot = one is null ? top : CameraManager.Instance.MainCamera.OrNull()?.ToScreen(one.Owner.Position) ?? top;
        return Lower(point, area, unit, MathF.Max(MostDrop * unit, top.Y - foot.Y));
    }

    /// <summary>The same for something that takes that area, in pixels.</summary>
    public static Vector2 Lower(Vector2 point, in Area area, float unit) => Lower(point, area, unit, MostDrop * unit);

    private static Vector2 Lower(Vector2 point, in Area area, float unit, float most) =>
        point with
        {
            Y = point.Y - MathF.Min(HudRim.DropBelow(area, unit), most),
        };

    /// <summary>Of work on it or in it.</summary>
    public static bool HasBar(Building building) => building.IsUnderConstruction || building.Work == EBuildingWork.Busy;

    private static float HeightOf(VillageObject? one)
    {
        if (one is not Building building)
            return Name;
        var bar = HasBar(building) ? Bar : 0;
        if (building.IsSelected)
            return Name + bar;
        var balloons = BuildingBalloonManager.Instance;
        return bar + (balloons.GetPromotion(building) is null && balloons.GetControl(building.ObjectId)?.IsShown != true ? 0 : Balloon);
    }
}
