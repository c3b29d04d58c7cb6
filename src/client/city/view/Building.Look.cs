using System.Numerics;

namespace Verdanth;

// A building's look: its drawing for level and age, its construction site, the marks of work in it, and its change into the map's picture
// of the city when the camera is far away.
public sealed partial class Building
{
    private const double SiteRefreshSeconds = 0.5;

    // When the work ends, the site shows each remaining step of the construction for this long.
    private const double RemainingStepSeconds = 0.2;
    private const double SaluteSeconds = 1;

    /// <summary>How long the temple takes to turn transparent when troops walk behind it, and to turn solid again.</summary>
    internal const double TransparencySeconds = 0.5;

    private const int DrawingsPerAge = 3;

    // Map units from the position of the wall or the guard post up to the buttons and bars that hang over it.
    private const float CastlePartMarkHeight = 0.9f;

    // Construction with less progress than this (0 to 1) begins now. With more, it began before the city was shown.
    private const float JustBegun = 0.02f;

    // Map units from the building's front corner up to its upgrade mark.
    private const float MarkHeight = 0.6f;

    // Possible places for the upgrade mark, the best one first: distances from the point `MarkHeight` above the building's front corner, as
    // fractions of its side. The first place that no other building hides is used.
    private static readonly Vector2[] MarkShifts = [new(0, 0.08f), new(0, 0.26f), new(0.2f, 0.24f), new(-0.2f, 0.24f), new(0, 0.4f)];

    // Scale of the upgrade mark on a building that the temple's next level does not need.
    private const float SmallMarkScale = 0.64f;

    // Fraction of a building's width that can hide the upgrade mark of a building behind it.
    private const float HidingWidth = 0.85f;

    // Half the width of an upgrade mark, in map units.
    private const float MarkRadius = 0.3f;

    // Height of the construction site of a new building, as a fraction of the building's side.
    private const float SiteHeight = 0.4f;

    // The variants between which a city's buildings of one kind alternate. They are inserted into the name of the drawing.
    private static readonly string[] Variants = ["", "Twin"];
    private static readonly string[] SawmillVariants = ["", "Twin", "Third", "Fourth"];

    private readonly AssetSlot<Sprite> _nextLook = new();
    private Asset<Sprite>? _comingLook;
    private readonly TweenSlot _transparency = new();
    private SceneObject? _site,
        _upgradable;
    private Func<float>? _progress;
    private IDisposable? _siteTimer,
        _salute;

    protected override string? TemplatePath => IsInvisible ? null : LatestData.ResourceSetData?.TemplatePath;

    /// <summary>
    /// Returns the address of a building's drawing at a level. Within each age, a building grows from its smallest drawing to its largest.
    /// In later ages only a new building has the smallest one, so that the others don't shrink when the age begins.
    /// </summary>
    internal static string DrawingOf(string path, int level, EAge age)
    {
        var ages = DataCenter.DataContext.Tables.BuildingTemple.DataList.Where(static row => row.Age is not null);
        var first = ages.FirstOrDefault(row => row.Age == age)?.Level ?? 1;
        var smallest = first > 1 && level > 1 ? 2 : 1;
        var steps = DrawingsPerAge + 1 - smallest;
        var next = ages.FirstOrDefault(row => row.Age > age)?.Level ?? first + steps;
        var step = Math.Clamp((level - first) * steps / Math.Max(next - first, 1), 0, steps - 1);
        return $"{path[..path.LastIndexOf('-')]}-{smallest + step}";
    }

    public override void UpdateBuildingVisualTemplate(ERelationship relationship)
    {
        if (LatestData is LatestMainBuildingData temple)
            Age = temple.GetAge();
        base.UpdateBuildingVisualTemplate(relationship);
        if (Visual is not { } visual)
            return;
        Draw();
        if (IsMainBuiling)
        {
            var side = LogicalGridPositionData.Instance.GetLogicalGridPositionValue(Age)?.SizeX ?? Size;
            visual.ShowFar(
                City.GetPictureAddress(LatestData.ResourceData?.CivilizationId ?? ECivilizationType.Common, Age),
                side,
                BuildingResource.Instance.GetBuildingRelationshipColor(relationship),
                City.GetFlagPlace(Age)
            );
            SetFarView(FarView);
        }
        RefreshBuildingState();
    }

    /// <summary>
    /// Changes the colour of the flags on the temple and on the map's picture of the city, which the temple shows when the camera is far
    /// away.
    /// </summary>
    public void RecolorFar(Engine.Color side) => Visual.OrNull()?.RecolorFar(side);

    /// <summary>Sets where on the castle the marks and bars of the wall or the guard post hang.</summary>
    public void StandAt(System.Numerics.Vector3 place)
    {
        SetWorldPosition(place, isInit: true);
        PlaceFloatingTarget(CastlePartMarkHeight - GridPosition.HeightCriterion * Size);
        UpdateBuildingUpradableEffect();
    }

    /// <summary>Redraws the building in the look of the city's new age.</summary>
    public void ChangeAge(EAge age, ERelationship relationship)
    {
        Age = age;
        UpdateBuildingVisualTemplate(relationship);
    }

    // Shows the drawing for the building's level.
    private void Draw()
    {
        if (Visual is not { } visual || LookAt(Level) is not { } drawing)
            return;
        _comingLook?.Dispose();
        // The old drawing stays until the new one is loaded.
        if (_nextLook.Get(drawing, Life) is { IsThere: false } && visual.IsShown)
        {
            _comingLook = Assets.Load<Sprite>(drawing, _ => Draw()).EndWith(Life);
            return;
        }
        visual.Show(drawing, Size);
        PlaceFloatingTarget(visual.Height);
    }

    private string? LookAt(int level)
    {
        if (LatestData.ResourceSetData?.UITemplatePath is not { } path)
            return null;
        var drawing = DrawingOf(path, level, Age);
        return drawing.Insert(drawing.LastIndexOf('-'), Variant);
    }

    // Which variant of its drawing the building has, so that a city's buildings of one kind differ; empty for the usual one.
    private string Variant
    {
        get
        {
            if (!BuildingType.IsProductionBuilding() && BuildingType != EBuildingType.Hospital || FindAbove<Village>() is not { } village)
                return "";
            var elder = village.Data.VillageEntireBuildingsData.Count(one =>
                one.BasicData.Id == BuildingType && (IsTemporaryBuilding || one.BuildingOId.objectId < ObjectId.objectId)
            );
            var looks = BuildingType == EBuildingType.LumberMill ? SawmillVariants : Variants;
            return looks[elder % looks.Length];
        }
    }

    /// <summary>Whether the building bears the mark of a possible upgrade.</summary>
    public bool BearsUpgradeMark => _upgradable.OrNull() is { Active: true };

    // --- When the camera is far away

    private float _farSize = 1;

    /// <summary>How much the map's picture of the city has replaced the temple: from 0, only the temple, to 1, only the picture.</summary>
    public float FarView { get; private set; }

    public void SetFarView(float share)
    {
        FarView = share;
        Visual.OrNull()?.SetFarView(share, Owner.LocalScale.X / _farSize);
        ShowSite();
    }

    public override void EnableByCollision(bool enable)
    {
        base.EnableByCollision(enable);
        ShowSite();
    }

    // Shows the construction site, but not while the map's picture of the city replaces the buildings.
    private void ShowSite() => _site.OrNull()?.Active = !IsHideNow && FarView < 1;

    /// <summary>Sets the width of the map's picture of the city, in widths of the city's ground.</summary>
    public void SetFarSize(float size)
    {
        if (_farSize == size)
            return;
        _farSize = size;
        SetFarView(FarView);
    }

    public override void ChangeBuildingLocalScale(float scale)
    {
        base.ChangeBuildingLocalScale(scale);
        if (IsMainBuiling)
            SetFarView(FarView);
    }

    public void SetTransparent(bool isTransparent)
    {
        if (Visual.OrNull() is not { } visual)
            return;
        var solidity = isTransparent ? VillageResource.Instance.TransparentAlpha : 1;
        _transparency.Start(() =>
            Tween.Float(Use, () => visual.Solidity, value => Visual.OrNull()?.Solidity = value, solidity, TransparencySeconds)
        );
    }

    public void SetShaderDissolve(float dissolve) => Visual.OrNull()?.SetDissolve(dissolve);

    // --- Work

    /// <summary>
    /// Sets what goes on in the building, such as training, research or healing, or that its result waits to be taken. When the
    /// result is taken, the building salutes for a moment.
    /// </summary>
    public void SetWork(EBuildingWork work)
    {
        if (Work == work || Work == EBuildingWork.Salute && work == EBuildingWork.Idle)
            return;
        _salute?.Dispose();
        if (Work == EBuildingWork.Idle && work == EBuildingWork.Busy)
            Nod();
        if (Work == EBuildingWork.Done && work == EBuildingWork.Idle)
        {
            work = EBuildingWork.Salute;
            _salute = Run(async token =>
            {
                await Wait.Seconds(SaluteSeconds, token);
                Work = EBuildingWork.Idle;
                RefreshBuildingState();
            });
        }
        Work = work;
        RefreshBuildingState();
    }

    /// <summary>Shows a tier by the number of soldiers who stand guard in front of a barracks.</summary>
    public void ShowUnitTier(int tier) => Visual.OrNull()?.Find<TrainingBuildingAnimator>()?.ShowTier(tier);

    public void RefreshBuildingState()
    {
        Visual.OrNull()?.SetWork(IsTemporaryBuilding || IsUnderConstruction || State == EBuildingState.Moving ? null : Work);
        UpdateBuildingUpradableEffect();
    }

    public override void OnLodChanged(ELevelOfDetail newLod) => UpdateBuildingUpradableEffect();

    /// <summary>
    /// Shows or hides the mark that tells that the next level can be begun now. Whether the player can pay for it is not checked.
    /// </summary>
    public void UpdateBuildingUpradableEffect()
    {
        var isWanted =
            IsMine
            && !IsTemporaryBuilding
            && State != EBuildingState.Moving
            && (IsInvisible || Visual.IsAlive())
            && ConstructionManager.Instance.CanConstruction.Value
            && LODViewResource.IsVillageView(CameraManager.Instance.CurrentLod)
            && UpgradeRefusal is null;
        if (!isWanted)
        {
            if (_upgradable.IsAlive())
                _upgradable.Active = false;
            return;
        }
        if (!_upgradable.IsAlive() && BuildingResource.TryGetInstance(out var look))
        {
            var mark = BuildingType == EBuildingType.Temple ? look.UpgradableEffect : look.QuietUpgradableEffect;
            _upgradable = Assets.Get<Template>(mark.Address).EndWith(Life).Value?.Make(Owner);
        }
        if (!_upgradable.IsAlive())
            return;
        _upgradable.LocalPosition = PlaceOfMark;
        _upgradable.LocalScale = new Vector3(new Vector2(IsAwaitedByTemple ? 1 : SmallMarkScale), 1);
        _upgradable.Active = true;
    }

    private bool IsAwaitedByTemple =>
        IsMainBuiling
        || ConstructionManager.Instance.FindBuilding(EBuildingType.Temple)?.GetNextLevelNode() is { } next
            && BuildingUtils.GetMissingLevels(next).Exists(need => BuildingUtils.FindNearestTo(need) == this);

    /// <summary>Moves the mark of a possible upgrade to where no other building hides it.</summary>
    public void PlaceUpgradeMark()
    {
        if (_upgradable.OrNull() is { Active: true } mark)
            mark.LocalPosition = PlaceOfMark;
    }

    // The position of the upgrade mark, from that of the building. The mark belongs to the building, so that a touch on the mark selects
    // the building. The wall's building moves to where the player touches the wall, but its mark stays at the gate.
    private Vector3 PlaceOfMark
    {
        get
        {
            if (FindAbove<Village>()?.Castle?.PartOf(BuildingType) is { } part)
                return part.Owner.Position
                    - Owner.Position
                    + (BuildingType == EBuildingType.Wall ? Castle.OnGate : GetTargetTransform()!.LocalPosition);
            return new Vector3(VillageManager.Instance.Tiler?.FindFreeOf(this, MarkShifts, MarkHeight) ?? new Vector2(0, MarkHeight), 0);
        }
    }

    /// <summary>
    /// Whether the building's drawing covers or touches the upgrade mark of another building. `place` is the middle of that mark.
    /// </summary>
    public bool Hides(Vector2 place)
    {
        if (Visual.OrNull() is not { } visual)
            return false;
        // The building's position is its front corner, but the height of its drawing counts from the middle of its ground.
        var offset = place - MathUtil.SwizzleXY(Owner.Position);
        return MathF.Abs(offset.X) < Size * 0.5f * HidingWidth + MarkRadius && offset.Y > 0 && offset.Y < Size * 0.25f + visual.Height;
    }

    // --- Construction

    /// <summary>
    /// Shows a construction site in the building's place, or a scaffold around it for an upgrade. `progress` returns how far the work is,
    /// from 0 to 1.
    /// </summary>
    public void StartConstruction(Func<float>? progress)
    {
        Unselect();
        _progress = progress;
        IsUnderConstruction = true;
        // Loads the next level's drawing, so that it is there when the work ends.
        if (IsUpgrading)
            _nextLook.Get(LookAt(Level + 1), Life);
        ShowUnderConstruction();
        RefreshBuildingState();
        if (progress?.Invoke() < JustBegun)
        {
            Nod();
            ShortEffect.Play("CityDust", Middle, Size);
        }
    }

    public void ConstructionComplete()
    {
        if (IsInvisible || _site.OrNull()?.Find<ConstructionSite>() is not { } site)
        {
            EndConstruction();
            PlayBuildCompleteEffect();
            return;
        }
        if (IsUpgrading)
        {
            // The new drawing appears behind the planks of the scaffold, which fall down.
            _site = null;
            EndConstruction();
            site.Fall();
            ShortEffect.Play("CityPlanks", Middle, Size);
            _siteTimer = Run(async token =>
            {
                await Wait.Seconds(ConstructionSite.FallSeconds, token);
                PlayBuildCompleteEffect();
            });
            return;
        }
        IsUnderConstruction = false;
        _progress = null;
        RefreshBuildingState();
        _siteTimer?.Dispose();
        _siteTimer = Run(async token =>
        {
            // Shows the site's remaining steps even after very short work, so that walls and a roof of boards are seen before the finished
            // house.
            while (site.Step < ConstructionSite.Steps)
            {
                site.ShowStep(Size, site.Step + 1, isUpgrade: false);
                await Wait.Seconds(RemainingStepSeconds, token);
            }
            EndConstruction();
            PlayBuildCompleteEffect();
        });
    }

    public void UpgradeCanceled() => EndConstruction();

    /// <summary>Plays the effect for a commander who blesses the building or comes out of it.</summary>
    public void PlayInteractionEffect() => ShortEffect.Play("CityBlessing", Middle, Size);

    /// <summary>Squashes the building for a moment, which confirms an order.</summary>
    public void Nod() => Visual.OrNull()?.Nod();

    public void PlayBuildCompleteEffect()
    {
        Visual.OrNull()?.Bounce();
        if (FindAbove<Village>() is { } village)
        {
            village.Tiler.Celebrate();
            village.Castle?.Cheer(new System.Numerics.Vector2(GridPosition.X + Size / 2f, GridPosition.Y + Size / 2f));
        }
        ShortEffect.Play(FortressRow?.BuildCompleteAsset ?? LatestData.ResourceData?.BuildCompleteAsset, Middle, Size);
    }

    /// <summary>
    /// Plays the effect for the look of a new age. It is weaker than that of a finished level, since all buildings play it shortly after
    /// each other.
    /// </summary>
    public void PlayRisingEffect()
    {
        Visual.OrNull()?.Bounce();
        ShortEffect.Play("CityRising", Middle, Size);
    }

    private System.Numerics.Vector3 Middle => new(GetWorldPosition(), 0);

    private DataCenter.BuildingResourceFortress.BuildingResourceNode? FortressRow
    {
        get
        {
            if (!IsInvisible)
                return null;
            return
                DataCenter.DataContext.Tables.BuildingResourceFortress.GetDataNode(VillageManager.MyVillageData.LatestCivilType.Value, Age)
                    is { } row
                ? Array.Find(row.BuildingResourceList, one => one.BuildingType == BuildingType)
                : null;
        }
    }

    private void EndConstruction()
    {
        IsUnderConstruction = IsUpgrading = false;
        _progress = null;
        HideUnderConstruction();
        Draw();
        RefreshBuildingState();
    }

    private void ShowUnderConstruction()
    {
        HideUnderConstruction();
        if ((FortressRow?.BuildAsset ?? LatestData.ResourceData?.BuildAsset) is not { Length: > 0 } template)
            return;
        // A touch moves the wall's building along the wall, but its scaffold stays at the gate.
        var place = FindAbove<Village>()?.Castle?.PartOf(BuildingType)?.Owner ?? Owner;
        _site = ObjectPool.Take(template, place, new System.Numerics.Vector3(0, GridPosition.HeightCriterion * Size, 0));
        ShowSite();
        // A new building is hidden until its site is finished; one that is upgraded stays visible.
        Visual.OrNull()?.View.Active = IsUpgrading;
        if (!IsUpgrading && !IsInvisible)
            PlaceFloatingTarget(Size * SiteHeight);
        ShowProgress();
        _siteTimer = Run(async token =>
        {
            while (true)
            {
                await Wait.Seconds(SiteRefreshSeconds, token);
                ShowProgress();
            }
        });
    }

    private void ShowProgress() => _site.OrNull()?.Find<ConstructionSite>()?.Show(Size, _progress?.Invoke() ?? 0, IsUpgrading);

    private void HideUnderConstruction()
    {
        _siteTimer?.Dispose();
        _siteTimer = null;
        if (_site.IsAlive())
            ObjectPool.Keep(_site);
        _site = null;
        if (Visual.OrNull() is { } visual && FarView < 1)
            visual.View.Active = true;
    }
}
