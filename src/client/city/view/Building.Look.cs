using System.Numerics;
using Engine;
using NetworkMessage;

namespace Verdanth;

// How it looks: its level and age, work on it and in it, and what becomes of it far out.
public sealed partial class Building
{
    private const double SiteSeconds = 0.5;
    private const double LastStepSeconds = 0.2;
    private const double SaluteSeconds = 1;

    /// <summary>In which what hides troops turns transparent, and back.</summary>
    internal const double TransparencySeconds = 0.5;

    private const int Looks = 3;
    private const float CastlePartHeight = 0.9f;

    // Work that is not farther has only just begun; the rest was under way before the city was shown.
    private const float JustBegun = 0.02f;

    // The mark of a possible upgrade stands on the building's own front, above its corner. Where a neighbour comes close to that, it is
    // higher up, on the right or on the left: here in parts of the building's side.
    private const float MarkAtFoot = 0.6f;
    private static readonly Vector2[] MarkPlaces = [new(0, 0.08f), new(0, 0.26f), new(0.2f, 0.24f), new(-0.2f, 0.24f), new(0, 0.4f)];

    // The mark's size where the temple's next level does not wait for it.
    private const float SmallMark = 0.64f;

    // Of a neighbour's width that hides the mark, and how near the mark may come to that.
    private const float MarkHidden = 0.85f;
    private const float MarkRadius = 0.3f;

    // Of a site where a new building rises, in parts of its side.
    private const float SiteHeight = 0.4f;

    // What a city's buildings of one kind are drawn as in turn, as it is added to the drawing's name.
    private static readonly string[] Pair = ["", "Twin"];
    private static readonly string[] Sawmills = ["", "Twin", "Third", "Fourth"];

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
    /// The drawing of a building at a level: within each age it grows in steps. In later ages only a new building is as small as the first
    /// ones were, so that the others don't shrink with the age.
    /// </summary>
    internal static string DrawingOf(string path, int level, EAge age)
    {
        var ages = DataCenter.DataContext.Tables.BuildingTemple.DataList.Where(static row => row.Age is not null);
        var first = ages.FirstOrDefault(row => row.Age == age)?.Level ?? 1;
        var smallest = first > 1 && level > 1 ? 2 : 1;
        var steps = Looks + 1 - smallest;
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

    /// <summary>Of the city's picture, which the temple shows far out.</summary>
    public void RecolorFar(Engine.Color side) => Visual.OrNull()?.RecolorFar(side);

    /// <summary>Gives wall or guard post their place on the castle, where marks and bars hang over them.</summary>
    public void StandAt(System.Numerics.Vector3 place)
    {
        SetWorldPosition(place, isInit: true);
        PlaceFloatingTarget(CastlePartHeight - GridPosition.HeightCriterion * Size);
        UpdateBuildingUpradableEffect();
    }

    /// <summary>It takes on the look of the city's new age.</summary>
    public void ChangeAge(EAge age, ERelationship relationship)
    {
        Age = age;
        _upgradable.OrNull()?.Destroy();
        UpdateBuildingVisualTemplate(relationship);
    }

    /// <summary>The drawing of its level.</summary>
    private void Draw()
    {
        if (Visual is not { } visual || LookAt(Level) is not { } drawing)
            return;
        _comingLook?.Dispose();
        // It keeps its old look until the new one can be seen.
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

    /// <summary>Of the kinds that a city has several of, neighbours are drawn in different ways.</summary>
    private string Variant
    {
        get
        {
            if (!BuildingType.IsProductionBuilding() && BuildingType != EBuildingType.Hospital || FindAbove<Village>() is not { } village)
                return "";
            var elder = village.Data.VillageEntireBuildingsData.Count(one =>
                one.BasicData.Id == BuildingType && (IsTemporaryBuilding || one.BuildingOId.objectId < ObjectId.objectId)
            );
            var looks = BuildingType == EBuildingType.LumberMill ? Sawmills : Pair;
            return looks[elder % looks.Length];
        }
    }

    /// <summary>The mark of a possible upgrade is on it.</summary>
    public bool BearsUpgradeMark => _upgradable.OrNull() is { Active: true };

    // --- Far out

    private float _farSize = 1;

    /// <summary>From 0, the temple itself, to 1, the picture of its city.</summary>
    public float FarView { get; private set; }

    public void SetFarView(float share)
    {
        FarView = share;
        Visual.OrNull()?.SetFarView(share, Owner.LocalScale.X / _farSize);
    }

    /// <summary>The city's picture is so much larger than its ground.</summary>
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

    /// <summary>Soldiers are trained in it, something is studied, somebody is healed; or that waits to be taken.</summary>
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

    /// <summary>The tier of the soldiers who are seen before a barracks.</summary>
    public void ShowUnitTier(int tier) => Visual.OrNull()?.Find<TrainingBuildingAnimator>()?.ShowTier(tier);

    public void RefreshBuildingState()
    {
        Visual.OrNull()?.SetWork(IsTemporaryBuilding || IsUnderConstruction || State == EBuildingState.Moving ? null : Work);
        UpdateBuildingUpradableEffect();
    }

    public override void OnLodChanged(ELevelOfDetail newLod) => UpdateBuildingUpradableEffect();

    /// <summary>A mark tells that the next level can be begun now.</summary>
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
        _upgradable.LocalScale = new Vector3(new Vector2(IsAwaitedByTemple ? 1 : SmallMark), 1);
        _upgradable.Active = true;
    }

    private bool IsAwaitedByTemple =>
        IsMainBuiling
        || ConstructionManager.Instance.FindBuilding(EBuildingType.Temple)?.GetNextLevelNode() is { } next
            && next.BuildConditionList.Any(condition =>
                condition.RefNodeBy_NeedBuildingLevelId() is { } need
                && need.BuildingType == BuildingType
                && need.Level > Level
                && !BuildingUtils.IsBuilt(need)
            );

    /// <summary>Puts the mark of a possible upgrade where it can be seen.</summary>
    public void PlaceUpgradeMark()
    {
        if (_upgradable.OrNull() is { Active: true } mark)
            mark.LocalPosition = PlaceOfMark;
    }

    // Always where a touch means this building. What has no view of its own goes wherever it is touched, but its mark stays.
    private Vector3 PlaceOfMark
    {
        get
        {
            if (FindAbove<Village>()?.Castle?.PartOf(BuildingType) is { } part)
                return part.Owner.Position
                    - Owner.Position
                    + (BuildingType == EBuildingType.Wall ? Castle.OnGate : GetTargetTransform()!.LocalPosition);
            return new Vector3(VillageManager.Instance.Tiler?.FindFreeOf(this, MarkPlaces, MarkAtFoot) ?? new Vector2(0, MarkAtFoot), 0);
        }
    }

    /// <summary>Its drawing covers a mark at a place behind it, or touches it.</summary>
    public bool Hides(Vector2 place)
    {
        if (Visual.OrNull() is not { } visual)
            return false;
        // Its own position is the front corner, and the drawing's height counts from the middle of the ground.
        var offset = place - MathUtil.SwizzleXY(Owner.Position);
        return MathF.Abs(offset.X) < Size * 0.5f * MarkHidden + MarkRadius && offset.Y > 0 && offset.Y < Size * 0.25f + visual.Height;
    }

    // --- Construction

    /// <summary>From now on a site stands here; for an upgrade, around the building. `progress` goes from 0 to 1.</summary>
    public void StartConstruction(Func<float>? progress)
    {
        Unselect();
        _progress = progress;
        IsUnderConstruction = true;
        // Its next look is there when the work ends.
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
            // As the planks fall, the new look comes out behind them.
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
            // However soon the work has ended: walls and a roof of boards are seen before the finished house.
            while (site.Step < ConstructionSite.Steps)
            {
                site.ShowStep(Size, site.Step + 1, isUpgrade: false);
                await Wait.Seconds(LastStepSeconds, token);
            }
            EndConstruction();
            PlayBuildCompleteEffect();
        });
    }

    public void UpgradeCanceled() => EndConstruction();

    /// <summary>A commander has come to it, or out of it.</summary>
    public void PlayInteractionEffect() => ShortEffect.Play("CityBlessing", Middle, Size);

    /// <summary>It answers an order.</summary>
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

    /// <summary>It takes on the look of a new age, with less light than a level's end: all of them do so at once.</summary>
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
        _site = ObjectPool.Take(template, Owner, new System.Numerics.Vector3(0, GridPosition.HeightCriterion * Size, 0));
        // A new building rises within its site; one that is upgraded stays as it is.
        Visual.OrNull()?.View.Active = IsUpgrading;
        if (!IsUpgrading && !IsInvisible)
            PlaceFloatingTarget(Size * SiteHeight);
        ShowProgress();
        _siteTimer = Run(async token =>
        {
            while (true)
            {
                await Wait.Seconds(SiteSeconds, token);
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
