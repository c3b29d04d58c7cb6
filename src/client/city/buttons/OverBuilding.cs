using System.Numerics;

namespace Verdanth;

/// <summary>
/// Places what hangs above a building: its name, a progress bar and a balloon. Near the screen's upper edge all of it moves down.
/// </summary>
public static class OverBuilding
{
    // Width of the widest names and progress bars, in canvas units.
    private const float StackWidth = 140;

    // Width of a balloon with neither name nor bar, in canvas units.
    private const float BalloonWidth = 40;

    // Canvas units.
    private const float NameHeight = 46;
    private const float BarHeight = 30;
    private const float BalloonHeight = 46;

    // The most by which name, bar and balloon move down, in canvas units. Beyond that they leave the screen with their building.
    private const float MaxDrop = 110;

    /// <summary>
    /// Returns where a building's name, bar or balloon should be: at `point`, or lower if the buttons at the screen's top would cover any
    /// of the three. `top` is the building's top on the screen; `unit` is a canvas unit in pixels.
    /// </summary>
    public static Vector2 Settle(VillageObject? one, Vector2 point, Vector2 top, float unit)
    {
        var width = one is Building { IsSelected: false } building && !HasBar(building) ? BalloonWidth : StackWidth;
        var area = new Area(top.X - width * unit / 2, top.Y, width * unit, HeightOf(one) * unit);
        // What hangs above a tall building may move down as far as the building's foot.
        var foot = one is null ? top : CameraManager.Instance.MainCamera.OrNull()?.ToScreen(one.Owner.Position) ?? top;
        return Lower(point, area, unit, MathF.Max(MaxDrop * unit, top.Y - foot.Y));
    }

    /// <summary>
    /// Moves `point` down by as much as `area` must move to be clear of the buttons at the screen's top, but no more than `MaxDrop`. `area`
    /// is in pixels.
    /// </summary>
    public static Vector2 Lower(Vector2 point, in Area area, float unit) => Lower(point, area, unit, MaxDrop * unit);

    private static Vector2 Lower(Vector2 point, in Area area, float unit, float most) =>
        point with
        {
            Y = point.Y - MathF.Min(HudRim.DropBelow(area, unit), most),
        };

    /// <summary>Whether a progress bar hangs above the building, for work on it or in it.</summary>
    public static bool HasBar(Building building) => building.IsUnderConstruction || building.Work == EBuildingWork.Busy;

    private static float HeightOf(VillageObject? one)
    {
        if (one is not Building building)
            return NameHeight;
        var bar = HasBar(building) ? BarHeight : 0;
        if (building.IsSelected)
            return NameHeight + bar;
        var balloons = BuildingBalloonManager.Instance;
        return bar
            + (balloons.GetPromotion(building) is null && balloons.GetControl(building.ObjectId)?.IsShown != true ? 0 : BalloonHeight);
    }
}
