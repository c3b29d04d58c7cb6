using System.Numerics;

namespace Verdanth;

/// <summary>
/// The ground around a city in the style of its civilization, such as sand or snow. It fades into the land's own ground at its rim.
/// </summary>
public sealed class HomeGround : Component
{
    private const int Order = -397;

    // The ground is laid in patches around the map's picture of a city: their number from the city's middle to each side.
    private const int Patches = 13;

    // How far the patches go from the city's middle, in widths of the city. The ground's rim lies within that distance.
    private const float Reach = 1.2f;

    // Distance from the city's middle to its walls, as a fraction of the city's width.
    private const float WallDistance = 0.42f;

    // Distance from a field's middle to its edge, as a fraction of the city's width.
    private const float FieldRadius = 0.13f;

    // Width of the rim in which a city's sand or snow fades into the land's own ground, as a fraction of the city's width.
    private const float RimWidth = 0.2f;

    // How much of the meadow's colour the ground around a city takes on in a green land (0 to 1), so that it doesn't look cut out.
    private const float Greenness = 0.5f;

    // How much the ground's rim strays in and out, as a fraction of the rim's width.
    private const float RimStraying = 0.25f;

    // Map units from one bay of the ground's rim to the next.
    private const float RimBayLength = 9;

    // Drawings of plants and stones that are strewn along the rim of a city's ground in a green land.
    private static readonly string[] Strewn = ["map/grass-1", "map/rocks-forest-1", "map/grass-2", "map/bushes", "map/grass-1"];
    private const int StrewnCount = 14;

    // Least and greatest width of a strewn plant or stone, as fractions of the city's width.
    private const float LeastStrewnWidth = 0.06f;
    private const float MostStrewnWidth = 0.13f;
    private const int StrewnOrder = -64;

    private List<WorldMesh> _sheets = [];
    private SceneObject? _strewn;
    private (Homeland, Vector2, float) _laid;

    /// <summary>Replaces the ground that was laid before with that of `sheet`.</summary>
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

    /// <summary>Lays the ground around a city that the map shows as a picture. The city is `width` map units wide.</summary>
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
            // The camera looks at the ground at a slant, so its depth is halved.
            var away = new Vector2(i % side - Patches, (i / side - Patches) / 2f) * Reach / Patches;
            var place = middle + away * width;
            var beyond = Beyond(away, fields) / RimWidth + Noise.Swing(place, RimBayLength, 73) * RimStraying;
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

    // Returns the distance from a place to the nearest wall or field; below 0 within them. Places are measured from the city's middle, as
    // fractions of the city's width.
    private static float Beyond(Vector2 place, Vector2[] fields)
    {
        var beyond = Deep(place).Length() - WallDistance;
        foreach (var field in fields)
            beyond = MathF.Min(beyond, Deep(place - field).Length() - FieldRadius);
        return beyond;

        static Vector2 Deep(Vector2 way) => way * new Vector2(1, 2);
    }

    // Strews plants and stones along the rim of the city's ground.
    private void Strew(Vector2 middle, float width, Vector2[] fields)
    {
        _strewn = new SceneObject("strewn", Owner);
        for (var i = 0; i < StrewnCount; i++)
        {
            var (sin, cos) = MathF.SinCos((i + Noise.At(middle, i)) * MathF.Tau / StrewnCount);
            var ahead = new Vector2(cos, sin / 2);
            var far = Reach;
            while (far > 0 && Beyond(ahead * far, fields) > RimWidth / 2)
                far -= RimWidth / 8;
            var place = middle + ahead * far * width;
            if (TerrainManager.Instance.GroundAt(place) != GroundKind.Grass || TerrainManager.Instance.IsBare(place, 1))
                continue;
            var thing = SceneObject.Detached("thing").Add(new WorldSprite { SortingOrder = StrewnOrder, HasPanes = true });
            thing.Sprite = FieldSprites.Get(Strewn[i % Strewn.Length]);
            thing.Size = new Vector2(float.Lerp(LeastStrewnWidth, MostStrewnWidth, Noise.At(place, 74)) * width, 0);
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
