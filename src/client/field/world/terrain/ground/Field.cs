using System.Numerics;
using Corner = Verdanth.GroundSheet.Corner;

namespace Verdanth;

/// <summary>
/// Draws the ground of a whole map below its chunks: grass, sand, snow and the sea. It fills the gaps while chunks are still missing, and
/// from afar it is the only ground. Its texture depends on the graphics quality that the player has set.
/// </summary>
public sealed class Field : Component
{
    /// <summary>Map units that one repetition of the ground's texture covers.</summary>
    public const float GrainSize = 20;

    private const int GrassOrder = -400;
    private const int BareOrder = -399;
    private const int SeaOrder = -199;
    private const int DeeperOrder = -198;

    /// <summary>
    /// Nothing on the map moves up to this sorting order, so all of that can be drawn once into a picture (`WorldView.StillUpTo`). The surf
    /// and the rivers' currents, which move, are drawn above it.
    /// </summary>
    internal const int LastStillOrder = Shore.BeachOrder;

    /// <summary>
    /// The least opacity of sand or snow at a vertex. The colour between two vertices is mixed from both, and a vertex with an opacity of 0
    /// would have no colour.
    /// </summary>
    public const float LeastCover = 0.08f;

    // The camera's distance from which the waves of the sea are too small to be seen.
    private const float WavesEndAt = 6000;

    // How coarse the pattern of the ground is, from 0 to 1, by the camera's distance. The ground takes less time to draw while this is
    // exactly 1/3 or 2/3.
    private static readonly Curve Patches = Curve.Lines(
        (130, 0),
        (280, 0.27f),
        (600, 0.3f),
        (850, 1 / 3f),
        (1300, 1 / 3f),
        (1900, 0.5f),
        (2800, 0.58f),
        (4200, 2 / 3f),
        (26_000, 2 / 3f),
        (50_000, 1)
    );

    private readonly List<(WorldMesh Mesh, DrawEffect Effect)> _mainRenderers = [];
    private List<WorldMesh> _outsideRenderers = [];
    private Texture? _grain,
        _waves;

    /// <summary>
    /// Returns a vertex for a mesh of sand or snow. The ragged edge of the sand or snow is drawn where `cover` is about 0.5.
    /// </summary>
    public static Corner Cover(Vector2 place, Color tone, float cover) => new(place, tone.WithAlpha(MathF.Max(cover, LeastCover)));

    /// <summary>Draws the sea's water between the banks of the rivers' mouths.</summary>
    public void AddInlets(List<Estuary> estuaries)
    {
        var water = new GroundSheet(SeaSheet.WaveSize);
        foreach (var estuary in estuaries)
            for (var i = 1; i < estuary.LeftBank.Length; i++)
                water.Add(At(estuary.LeftBank[i - 1]), At(estuary.RightBank[i - 1]), At(estuary.RightBank[i]), At(estuary.LeftBank[i]));
        _outsideRenderers.AddRange(water.Lay(Owner, "inlet", SeaOrder));
        FollowZoom(CameraManager.Instance.DistanceFromViewPoint);

        static Corner At(Vector2 place) => new(place, SeaSheet.ShoreColour);
    }

    protected override void OnCreated()
    {
        // Draws nothing when the game runs without a window, which saves time.
        if (!Runtime.Current.Host.Draws || TerrainManager.Instance.MapInfo is null)
            return;
        var land = TerrainManager.Instance.Landscape.Sheets;
        _mainRenderers.AddRange(land.Grass.Lay(Owner, "grass", GrassOrder).Select(static mesh => (mesh, DrawEffect.Grass)));
        foreach (var mesh in land.Bare.Lay(Owner, "bare", BareOrder))
        {
            mesh.IsMoonlit = true;
            _mainRenderers.Add((mesh, DrawEffect.Bare));
        }
        var sea = land.Sea;
        _outsideRenderers = sea.Sheet.Lay(Owner, "sea", SeaOrder);
        // The sea darkens in steps. Begins with the step nearest to the land, since each deeper step is drawn over the one before.
        foreach (var step in sea.Deeper)
            _outsideRenderers.AddRange(step.Lay(Owner, "deep", DeeperOrder));
        Options.SubscribeGraphicQuality(UpdateGraphicQuality).EndWith(Life);
        CameraManager.Instance.DistanceFromViewPointReactive.Subscribe(Life, FollowZoom);
    }

    /// <summary>Returns how coarse the pattern of the ground is at this distance of the camera.</summary>
    public static float PatchesAt(float distance) => Patches.At(distance);

    /// <summary>Returns the texture of the ground's pattern; null when the graphics quality has none.</summary>
    public static Texture? GrainOf(int quality) =>
        FieldSprites
            .Get(OptionsResource.Instance.GetMapFieldMaterial(OptionsResource.FieldType.Main, Options.GetGraphicQuality(quality)))
            ?.Texture;

    private void FollowZoom(float distance)
    {
        var patches = PatchesAt(distance);
        foreach (var (mesh, effect) in _mainRenderers)
            (mesh.Texture, mesh.Effect, mesh.EffectAmount) = (_grain, _grain is null ? DrawEffect.None : effect, patches);
        foreach (var mesh in _outsideRenderers)
            mesh.Texture = distance < WavesEndAt ? _waves : null;
    }

    private void UpdateGraphicQuality(int level)
    {
        var quality = Options.GetGraphicQuality(level);
        _grain = GrainOf(level);
        _waves = FieldSprites.Get(OptionsResource.Instance.GetMapFieldMaterial(OptionsResource.FieldType.OutSide, quality))?.Texture;
        FollowZoom(CameraManager.Instance.DistanceFromViewPoint);
    }
}
