namespace Verdanth;

/// <summary>The scene object below which all map objects of one kind are placed.</summary>
public sealed class FieldTransform : Component
{
    [Flags]
    public enum EFlag
    {
        MyCity = 1,
        OtherCity = 2,
        City = MyCity | OtherCity,
        MyTroop = 4,
        MyTrooper = 8,
        OtherTroop = 16,
        OtherTrooper = 32,
        Troop = MyTroop | OtherTroop,
        Trooper = MyTrooper | OtherTrooper,
        GatherObject = 64,
        MonsterNest = 128,
        AllianceBuilding = 256,
        AllianceResource = 512,
        OccupiedBuilding = 1024,
        Memorial = 2048,
        FieldObject = 4095,
        MyVillage = 4096,
        OtherVillage = 8192,
        Village = MyVillage | OtherVillage,
        Territory = 16384,
        Chunk = 32768,
        Terrain = 65536,
        FieldArea = 131072,
        Field = Territory | Chunk | Terrain | FieldArea,
        FilterView = 262144,
        FilterViewTerrain = 524288,
        Fog = 1048576,
    }

    /// <summary>Whether the objects are shown on the usual map, on the map at the farthest zoom, or on both.</summary>
    [Flags]
    public enum EVisibleOption
    {
        NormalView = 1,
        FilterView = 2,
    }

    [Required]
    private EFlag _flag;
    private EVisibleOption _visibleOption = EVisibleOption.NormalView;

    public EFlag Flag => _flag;
    public EVisibleOption VisibleOption => _visibleOption;

    [Listed]
    public bool HasCategory(EFlag category) => (_flag & ~category) == 0;
}

/// <summary>
/// The scene objects below which everything on the map is placed: one set for the large map of a kingdom, and one for small fields, such as
/// an adventure's stage.
/// </summary>
public sealed class FieldTransformObject : BaseManagerObject
{
    [Required]
    private SceneObject _mainField;

    [Required]
    private SceneObject _subField;

    public Category MainField { get; private set; }
    public Category SubField { get; private set; }

    public override Type GetSingletonType() => typeof(FieldTransformManager);

    public override void Initialize() => (MainField, SubField) = (new Category(_mainField), new Category(_subField));

    /// <summary>
    /// The scene objects below which the map objects of one field are placed, one for each kind of object. The default value has none, and
    /// new map objects then get no parent.
    /// </summary>
    public readonly struct Category(SceneObject parent)
    {
        private readonly Dictionary<FieldTransform.EFlag, FieldTransform> _fieldTransformMap = parent
            .FindAllBelow<FieldTransform>()
            .ToDictionary(static one => one.Flag);

        public SceneObject? Parent => parent.OrNull();

        public IEnumerable<FieldTransform> All => _fieldTransformMap?.Values ?? Enumerable.Empty<FieldTransform>();

        /// <summary>
        /// Returns the scene object below which the map objects with exactly this flag are placed; null when there is none.
        /// </summary>
        public FieldTransform? Get(FieldTransform.EFlag flag) => _fieldTransformMap?.GetValueOrDefault(flag).OrNull();

        public void SetActive(bool active)
        {
            if (Parent is { } root)
                root.Active = active;
        }
    }
}

/// <summary>Gives access to the scene objects below which everything on the map is placed.</summary>
public sealed class FieldTransformManager : ComponentSingleton<FieldTransformManager>
{
    public FieldTransformObject.Category MainField { get; private set; }
    public FieldTransformObject.Category SubField { get; private set; }

    public FieldTransformObject.Category Of(EClientFieldLevelType level) => level == EClientFieldLevelType.Main ? MainField : SubField;

    [Listed]
    public void ActiveFieldObjects(bool active)
    {
        MainField.SetActive(active);
        SubField.SetActive(active);
    }

    protected override void OnCreated()
    {
        if (BaseManagerObject.GetManagerObject(typeof(FieldTransformManager)) is null && Assets.Has<Template>(nameof(FieldTransformObject)))
            Assets.Make(nameof(FieldTransformObject))?.MakePersistent();
        base.OnCreated();
    }

    protected override void BindManagerObject()
    {
        if (_managerObject is FieldTransformObject scene)
            (MainField, SubField) = (scene.MainField, scene.SubField);
    }
}
