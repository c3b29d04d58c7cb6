using System.Numerics;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>The fog as it is seen: one layer over the whole world, which follows the grid.</summary>
public sealed partial class Fog : Component
{
    // Seconds in which clouds of one size take the place of others on the plan of the world.
    private const float TurnSeconds = 0.3f;

    [Required]
    private FogSheet _sheet = null!;

    [Required]
    private FogBlinker _blinker = null!;

    /// <summary>Plays once over each cell whose fog goes; drawn for a cell of two units a side.</summary>
    [Required]
    private AssetRef<Template> _removeParticle;

    /// <summary>Seconds.</summary>
    private float _removeParticleLifeTime = 2;

    private IDisposable? _inputBlocked;

    private WorldSheet _clouds = null!;
    private Sight _shown;

    // What the sheet was laid for.
    private (Sight Sight, Area Ground) _laid;

    private double _windSeconds;
    private int _looks;

    // One of the player's own sees other cells than before, in view or not.
    private bool _hasVisionChanged;

    /// <summary>All that the fog's look depends on.</summary>
    /// <param name="Sheer">How much of the land shines through.</param>
    private readonly record struct Sight(Area View, int Version, float Drift, FogScale Scale, float Sheer, Color Light, float Night);

    public FogCover Cover { get; private set; } = null!;

    private static FogManager Manager => FogManager.Instance;

    /// <summary>Makes a mesh a quad that shows the part of the fog's texture that lies on this ground. Answers its corners.</summary>
    public static Vector3[] Spread(WorldMesh mesh, Texture fog, Area ground)
    {
        Vector3[] corners = [new(ground.Min, 0), new(ground.X, ground.Top, 0), new(ground.Max, 0), new(ground.Right, ground.Y, 0)];
        var uvs = Array.ConvertAll(corners, static corner => new Vector2(corner.X, WorldUtil.WorldSize - corner.Y) / WorldUtil.WorldSize);
        mesh.Texture = fog;
        mesh.Set(corners, [0, 1, 2, 0, 2, 3], uvs);
        return corners;
    }

    /// <summary>Begins to show the manager's fog. Until then the component is off.</summary>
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

    /// <summary>This ground may come into view soon.</summary>
    public void ExpectPicture(Area ground)
    {
        if (Enabled && Cover.Reaches(ground, 0))
            _sheet.ExpectPicture();
    }

    // Without frames nothing would give the input back.
    protected override void OnDeactivated() => EndRings();

    protected override void OnFrame()
    {
        var camera = CameraManager.Instance;
        var view = camera.ViewBox2D;
        Cover.Advance((float)GameClock.Delta);
        ShowWhatIsNear(Cover.GetChanging(camera.InjectionBoundRect));
        if (_inputBlocked is not null && !Cover.IsOpeningRings)
            EndRings();

        var world = WorldView.Current;
        // There is no wind while the view moves, so that one picture of the clouds serves for many frames.
        if (view == _shown.View)
            _windSeconds += GameClock.Delta;
        var size = view.Width * FogResource.Instance.Size.At(camera.DistanceFromViewPoint);
        var sheer = FogResource.Instance.Sheer.At(camera.DistanceFromViewPoint);
        var scale = sheer > 0 ? _shown.Scale.TurnTo(size, (float)GameClock.Delta / TurnSeconds) : FogScale.For(size);
        var sight = new Sight(view, Cover.Version, FogScale.DriftAfter(_windSeconds), scale, sheer, world.Ambient, world.Glow);
        if (sight == _shown)
            return;
        if (sight.Version != _shown.Version)
            world.ChangeCover();
        if (sight with { View = _shown.View } != _shown)
            _looks++;
        _shown = sight;
        var edge = new FogEdge(Cover, view.Width);
        var isInView = Cover.Reaches(view, -FogEdge.Free * edge.Point);
        _sheet.Owner.Active = isInView;
        // Where nothing shines through, what lies below the sheet is not drawn, and that is asked of each view.
        _clouds.Look = isInView && sheer > 0 ? _looks : null;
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

    // On the plan of the world a cell is a point.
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

    // Objects stay until the fog has closed over them.
    private void ShowWhatIsNear(Area changing)
    {
        if (changing == Manager.FogData.Changing && !_hasVisionChanged)
            return;
        _hasVisionChanged = false;
        Manager.FogData.Changing = changing;
        FieldObjectUpdater.Instance.OnNeedToFogCull();
    }

    private void MarkBlocks() => _blinker.Show(Cover.Texture, Manager.SelectedData, ScoutManager.Instance.ExploredBlocks);
}
