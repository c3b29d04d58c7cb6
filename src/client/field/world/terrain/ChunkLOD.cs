namespace Verdanth;

/// <summary>
/// Sets how strongly the ground of a chunk is coloured at each zoom level. Colours that make the land lively from afar would be too strong
/// from near by.
/// </summary>
public sealed class ChunkLOD : Component
{
    private List<LODSet> LodSettings = [];

    [Below]
    private List<WorldSprite> chunkRender = [];
    private float[] _alphas = [];
    private float _strength = 1;

    protected override void OnCreated() => _alphas = [.. chunkRender.ConvertAll(static sprite => sprite.Alpha)];

    protected override void OnActivated()
    {
        // Without a camera, as in the tile editor, the ground stays as it is drawn.
        if (!CameraManager.IsCreated)
            return;
        var camera = CameraManager.Instance;
        camera.OnZoomChanged.Listen(Shown, change => Apply(change.Current, change.Distance));
        Apply(camera.CurrentLod, camera.DistanceFromViewPoint);
    }

    private void Apply(ELevelOfDetail level, float distance)
    {
        var index = LodSettings.FindIndex(set => set.minLOD <= level && level <= set.maxLOD);
        if (index < 0)
            return;
        var (from, to) = (LodSettings[Math.Max(index - 1, 0)].Strength, LodSettings[index].Strength);
        // Within the first zoom level of a `LODSet`, the strength of the ground's colours changes gradually from that of the set before. It
        // is the same at all other levels of the set.
        var strength =
            level > LodSettings[index].minLOD
                ? to
                : from + (to - from) * Math.Clamp(CameraManager.Instance.GetRatioByDistance(distance), 0, 1);
        if (strength == _strength)
            return;
        _strength = strength;
        for (var i = 0; i < chunkRender.Count; i++)
            chunkRender[i].Alpha = _alphas[i] * strength;
    }

    /// <summary>A range of zoom levels, and how strongly the ground is coloured there, from 0 to 1.</summary>
    [Inline]
    public sealed class LODSet
    {
        [Required]
        public ELevelOfDetail minLOD;

        [Required]
        public ELevelOfDetail maxLOD;

        [Required]
        public float Strength;
    }
}
