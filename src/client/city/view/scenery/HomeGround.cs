using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>The ground that a people makes of the land around its city. It lies over that of the land, and is lost in it at its rim.</summary>
public sealed class HomeGround : Component
{
    private const int Order = -397;

    // Around a city of the map: patches from its middle to each side, and how far it goes, in parts of the city's width.
    private const int Patches = 8;
    private const float Reach = 1.8f;

    // How much its rim strays, in parts of the reach, and units from one bay of it to the next.
    private const float Straying = 0.14f,
        Swing = 13;

    // Cells: `Homeland` counts so many from the middle to the rim.
    private const float Verge = 20;

    private List<WorldMesh> _sheets = [];
    private (Homeland, Vector2, float) _laid;

    /// <summary>In place of what was there.</summary>
    public void Lay(GroundSheet sheet)
    {
        foreach (var old in _sheets)
            old.Owner.Destroy();
        _sheets = sheet.Lay(Owner, "earth", Order);
        foreach (var earth in _sheets)
        {
            earth.IsMoonlit = true;
            Options
                .SubscribeGraphicQuality(quality =>
                {
                    earth.Texture = Field.GrainOf(quality);
                    earth.Effect = earth.Texture is null ? DrawEffect.None : DrawEffect.Bare;
                })
                .EndWith(earth.Life);
        }
        FollowZoom();
    }

    /// <summary>Around a city that is seen as a picture, so many units wide.</summary>
    public void LayAround(Homeland homeland, float width)
    {
        var middle = MathUtil.SwizzleXY(Owner.Position);
        if (_laid == (homeland, middle, width))
            return;
        _laid = (homeland, middle, width);
        var sheet = new GroundSheet(Field.GrainSize);
        // As deep as it looks from the camera's height.
        var patch = new Vector2(width, width / 2) * Reach / Patches;
        for (var x = -Patches; homeland.Cover > 0 && x < Patches; x++)
        for (var y = -Patches; y < Patches; y++)
            sheet.Add(At(x, y), At(x, y + 1), At(x + 1, y + 1), At(x + 1, y));
        Lay(sheet);

        GroundSheet.Corner At(int x, int y)
        {
            var place = middle + new Vector2(x, y) * patch;
            var toEnd = 1 - Straying - new Vector2(x, y).Length() / Patches + Noise.Swing(place, Swing, 73) * Straying;
            return Field.Cover(place, homeland.Earth, homeland.CoverAt(place, toEnd * Verge, Verge));
        }
    }

    protected override void OnFrame() => FollowZoom();

    private void FollowZoom()
    {
        var patches = Field.PatchesAt(CameraManager.Instance.DistanceFromViewPoint);
        foreach (var earth in _sheets)
            earth.EffectAmount = patches;
    }
}
