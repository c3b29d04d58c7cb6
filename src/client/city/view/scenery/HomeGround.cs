using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>The ground that a people makes of the land around its city. It lies over that of the land, and is lost in it at its rim.</summary>
public sealed class HomeGround : Component
{
    private const int Order = -397;

    // Around a city of the map: patches from its middle to each side, and how far they go, in parts of the city's width.
    private const int Patches = 13;
    private const float Reach = 1.2f;

    // In parts of the city's width: how far its walls and a field reach from their middles, and over how much the ground beyond them gives way to
    // the land's own. Half of that is dry grass.
    private const float Walls = 0.42f;
    private const float FieldReach = 0.13f;
    private const float Rim = 0.2f;

    // How much of the meadow's colour its ground has in green land, or it would look cut out.
    private const float Greenness = 0.5f;

    // How much the rim strays, in parts of itself, and units from one bay of it to the next.
    private const float Straying = 0.25f;
    private const float Swing = 9;

    // What grows and lies on the rim in green land, and how wide it is, in parts of the city's width.
    private static readonly string[] Strewn = ["map/grass-1", "map/rocks-forest-1", "map/grass-2", "map/bushes", "map/grass-1"];
    private const int StrewnThings = 14;
    private const float LeastStrewn = 0.06f;
    private const float MostStrewn = 0.13f;
    private const int StrewnOrder = -64;

    private List<WorldMesh> _sheets = [];
    private SceneObject? _strewn;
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
        _strewn?.Destroy();
        _strewn = null;
        var sheet = new GroundSheet(Field.GrainSize);
        if (homeland.Cover > 0)
        {
            var fields = Array.ConvertAll(Demesne.FieldsAt(middle), static field => field / City.PictureWidth);
            Fill(sheet, homeland, middle, width, fields);
            Strew(middle, width, fields);
        }
        Lay(sheet);
    }

    private static void Fill(GroundSheet sheet, Homeland homeland, Vector2 middle, float width, Vector2[] fields)
    {
        const int side = 2 * Patches + 1;
        var earth = homeland.EarthIn(TerrainManager.Instance.GroundAt(middle));
        if (TerrainManager.Instance.GroundAt(middle) == GroundKind.Grass)
            earth = Color.Mix(earth, TurfAt(middle), Greenness);
        var corners = new GroundSheet.Corner[side * side];
        for (var i = 0; i < corners.Length; i++)
        {
            // As deep as it looks from the camera's height.
            var away = new Vector2(i % side - Patches, (i / side - Patches) / 2f) * Reach / Patches;
            var place = middle + away * width;
            var beyond = Beyond(away, fields) / Rim + Noise.Swing(place, Swing, 73) * Straying;
            corners[i] = Field.Cover(place, earth, homeland.CoverAt(place, 1 - beyond));
        }
        for (var i = side; i < corners.Length; i++)
        {
            if (i % side == 0)
                continue;
            GroundSheet.Corner[] patch = [corners[i - side - 1], corners[i - 1], corners[i], corners[i - side]];
            if (Array.Exists(patch, static corner => corner.Colour.A > Field.LeastCover))
                sheet.Add(patch);
        }
    }

    private static Color TurfAt(Vector2 place)
    {
        var chunk = place / TerrainManager.Instance.ChunkSize;
        return TerrainManager.Instance.GetLandAround((int)MathF.Floor(chunk.X), (int)MathF.Floor(chunk.Y)).Turf;
    }

    // From the walls and fields to a place, all in parts of the city's width from its middle; below 0 among them.
    private static float Beyond(Vector2 place, Vector2[] fields)
    {
        var beyond = Deep(place).Length() - Walls;
        foreach (var field in fields)
            beyond = MathF.Min(beyond, Deep(place - field).Length() - FieldReach);
        return beyond;

        static Vector2 Deep(Vector2 way) => way * new Vector2(1, 2);
    }

    // Tufts and stones break the rim.
    private void Strew(Vector2 middle, float width, Vector2[] fields)
    {
        _strewn = new SceneObject("strewn", Owner);
        for (var i = 0; i < StrewnThings; i++)
        {
            var (sin, cos) = MathF.SinCos((i + Noise.At(middle, i)) * MathF.Tau / StrewnThings);
            var ahead = new Vector2(cos, sin / 2);
            var far = Reach;
            while (far > 0 && Beyond(ahead * far, fields) > Rim / 2)
                far -= Rim / 8;
            var place = middle + ahead * far * width;
            if (TerrainManager.Instance.GroundAt(place) != GroundKind.Grass || TerrainManager.Instance.IsBare(place, 1))
                continue;
            var thing = SceneObject.Detached("thing").Add(new WorldSprite { SortingOrder = StrewnOrder, HasPanes = true });
            thing.Sprite = FieldSprites.Get(Strewn[i % Strewn.Length]);
            thing.Size = new Vector2(float.Lerp(LeastStrewn, MostStrewn, Noise.At(place, 74)) * width, 0);
            thing.Owner.Place(_strewn);
            thing.Owner.Position = new Vector3(place, 0);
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
