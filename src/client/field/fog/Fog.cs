using System.Numerics;

namespace Verdanth;

/// <summary>The fog as the player sees it: one layer of clouds over the whole world, which follows the cells of `FogData`.</summary>
public sealed partial class Fog : Component
{
    // Seconds in which clouds of a new size replace the old ones, if the camera is so far out that the land shines through the clouds.
    private const float SizeChangeSeconds = 0.3f;

    [Required]
    private FogSheet _sheet;

    [Required]
    private FogBlinker _blinker;

    // An effect that plays once over each cell whose fog goes. It is drawn for a cell of 2 x 2 map units.
    [Required]
    private AssetRef<Template> _removeParticle;

    // How long `_removeParticle` plays, in seconds.
    private float _removeParticleLifeTime = 2;

    private IDisposable? _inputBlocked;

    private WorldSheet _clouds = null!;
    private Sight _shown;

    // How the fog looked and which area it covered when `_sheet` last made its clouds. If both are still the same, the clouds are not made
    // again.
    private (Sight Sight, Area Ground) _laid;

    private double _windSeconds;

    // Grows by 1 when the fog has to be drawn anew for any other reason than a movement of the camera.
    private int _lookNumber;

    // Whether any cell has come into or gone out of the sight of the player's troops or allies since the last frame. Cells outside the
    // camera's view count, too.
    private bool _hasVisionChanged;

    /// <summary>Everything that the drawing of the fog depends on.</summary>
    /// <param name="Sheer">How much of the land shines through.</param>
    private readonly record struct Sight(Area View, int Version, float Drift, FogScale Scale, float Sheer, Color Light, float Night);

    public FogCover Cover { get; private set; } = null!;

    private static FogManager Manager => FogManager.Instance;

    /// <summary>
    /// Makes `mesh` a rectangle that covers the area `ground`, and returns the rectangle's corners. `fog` is a texture of the whole map, of
    /// which the rectangle shows the part for this area.
    /// </summary>
    public static Vector3[] Spread(WorldMesh mesh, Texture fog, Area ground)
    {
        Vector3[] corners = [new(ground.Min, 0), new(ground.X, ground.Top, 0), new(ground.Max, 0), new(ground.Right, ground.Y, 0)];
        var uvs = Array.ConvertAll(corners, static corner => new Vector2(corner.X, WorldUtil.WorldSize - corner.Y) / WorldUtil.WorldSize);
        mesh.Texture = fog;
        mesh.Set(corners, [0, 1, 2, 0, 2, 3], uvs);
        return corners;
    }

    /// <summary>Begins to show the fog of `FogManager`. Until then the component is off.</summary>
    public void InitializeData()
    {
        _shown = default;
        Cover = new FogCover(Manager.FogData, FogResource.Instance.BlendDuration).EndWith(Life);
        Cover.Repaint();
        Cover.OnOpening.Listen(Life, PlayClearParticle);
        Manager.FogData.OnVisionChanged.Listen(
            Life,
            cell =>
            {
                Cover.Follow(cell);
                _hasVisionChanged = true;
            }
        );
        Manager.OnReplaced.Listen(Life, Cover.Repaint);
        Manager.OnCleared.Listen(Life, change => Open(change.Cells, change.Reason));
        Manager.OnSelectionChanged.Listen(Life, MarkBlocks);
        ScoutManager.Instance.OnUpdateScout.Listen(Life, MarkBlocks);
        MarkBlocks();
        _clouds = WorldView.Current.Lay(new WorldSheet("Fog", -1, 1, Lay)).EndWith(Life);
        WorldView.Current.Cover("Fog", ground => Enabled && IsActive && _sheet.IsActive && _sheet.Hides(ground)).EndWith(Life);
        Enabled = true;
    }

    /// <summary>Starts to load the clouds' texture if there is fog in the area `ground`, which the camera may show soon.</summary>
    public void ExpectPicture(Area ground)
    {
        if (Enabled && Cover.Reaches(ground, 0))
            _sheet.ExpectPicture();
    }

    // While fog fades ring by ring, the player can't tap. `OnFrame` ends this when the fog is gone, but it is not called while the
    // component is inactive. So it is ended here.
    protected override void OnDeactivated() => EndRings();

    protected override void OnFrame()
    {
        var camera = CameraManager.Instance;
        var view = camera.ViewBox2D;
        Cover.Advance((float)GameClock.Delta);
        // Gives no area for the plan, which shows the whole world: one around two distant cells would uncover markers deep in the fog.
        UpdateShownObjects(camera.IsFilterView ? default : Cover.GetChanging(camera.InjectionBoundRect));
        if (_inputBlocked is not null && !Cover.IsOpeningRings)
            EndRings();

        var world = WorldView.Current;
        // The wind doesn't move the clouds while the camera moves. This saves time, since the clouds are painted less often.
        if (view == _shown.View)
            _windSeconds += GameClock.Delta;
        var size = view.Width * FogResource.Instance.Size.At(camera.DistanceFromViewPoint);
        var sheer = FogResource.Instance.Sheer.At(camera.DistanceFromViewPoint);
        var scale = sheer > 0 ? _shown.Scale.TurnTo(size, (float)GameClock.Delta / SizeChangeSeconds) : FogScale.For(size);
        var sight = new Sight(view, Cover.Version, FogScale.DriftAfter(_windSeconds), scale, sheer, world.Ambient, world.Glow);
        if (sight == _shown)
            return;
        if (sight.Version != _shown.Version)
            world.ChangeCover();
        if (sight with { View = _shown.View } != _shown)
            _lookNumber++;
        _shown = sight;
        var edge = new FogEdge(Cover, view.Width);
        var isInView = Cover.Reaches(view, -FogEdge.BayReach * edge.Point);
        _sheet.Owner.Active = isInView;
        // Transparent clouds are painted once and shown for many frames, which saves time. Opaque clouds are drawn in each frame, but the
        // land that they hide is not.
        _clouds.Look = isInView && sheer > 0 ? _lookNumber : null;
    }

    private void Lay(Area ground)
    {
        if (!_sheet.IsActive || _shown == default || _laid == (_shown, ground))
            return;
        _laid = (_shown, ground);
        var view = _shown.View;
        _sheet.Show(Cover, new FogEdge(Cover, view.Width), ground, view, _shown.Scale, _shown.Drift, _shown.Sheer);
    }

    private void Open(IReadOnlyList<Vector2Int> cells, EFogClearReason reason)
    {
        var isShow = reason == EFogClearReason.Mail && IsActive;
        Cover.Clear(cells, isShow ? FogResource.Instance.FogClearDelayFromCenterTime : null);
        if (isShow)
            _inputBlocked ??= UIManager.Instance.BlockInput(InputBlockUI.EStyle.OnlyInput, nameof(Fog));
    }

    // Plays an effect on a cell whose fog disappears. On the map at the farthest zoom, cells are too small for it.
    private void PlayClearParticle(Vector2Int cell)
    {
        var camera = CameraManager.Instance;
        var place = FogData.CentreOf(cell);
        if (camera.IsFilterView || !camera.ViewBox2D.Grown(FogData.FogSize).Contains(place))
            return;
        EffectManager.Instance.PlayParticle(
            new EffectManager.EffectItemCreateParam
            {
                RefPath = _removeParticle.Address,
                Duration = _removeParticleLifeTime,
                CheckDurationOnly = true,
                StartPosition = () => new Vector3(place, 0),
                InitialLocalScale = new Vector3(FogData.FogSize / 2f, FogData.FogSize / 2f, 1),
            }
        );
    }

    private void EndRings()
    {
        if (_inputBlocked is null)
            return;
        _inputBlocked.Dispose();
        _inputBlocked = null;
        if (FogManager.IsCreated)
            Manager?.OnFogBlendEnded.Raise();
    }

    // Updates which objects on the map are shown, if fog has come or gone. Objects near fading cells stay visible until the fog has covered
    // them.
    private void UpdateShownObjects(Area changing)
    {
        if (changing == Manager.FogData.Changing && !_hasVisionChanged)
            return;
        _hasVisionChanged = false;
        Manager.FogData.Changing = changing;
        FieldObjectUpdater.Instance.OnNeedToFogCull();
    }

    private void MarkBlocks() => _blinker.Show(Cover.Texture, Manager.SelectedData, ScoutManager.Instance.ExploredBlocks);
}
