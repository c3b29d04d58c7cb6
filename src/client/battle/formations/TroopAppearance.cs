using System.Numerics;
using DataCenter;
using Engine;

namespace Verdanth;

/// <summary>The figures that draw one troop. It passes the view's orders on to all of them; the kinds say who stands where.</summary>
public abstract class TroopAppearance(ITroopDataProvider provider)
{
    public const int DirectionCount = 8,
        DirectionHalf = 4;
    public const float DegreePerDirection = 45;

    private const float Elbowroom = 1.2f;

    // Of the formation: how large a crowd in a gate is.
    private const float Throng = 0.2f;

    // Milliseconds in which it is seen.
    private const int GateFade = 250;

    private static readonly Vector2 FigureSize = new(2, 3.6f);

    // Figures are taller than wide: who stands above another needs more room than who stands beside him, across a line and along a column.
    // In a crowd they cover one another.
    private static readonly Vector2 Upright = new(0.45f, 0.12f);

    private readonly List<Trooper> _troopers = [];
    private Color _campColor = Color.White;

    public IReadOnlyList<Trooper> AllTroopers => _troopers;

    public AnimationType CurrentAnimation { get; private set; } = AnimationType.Idle;

    /// <summary>The diameter that fingers meet, in units of the formation.</summary>
    public float CurrentSize { get; private set; } = TroopResource.Instance.MinTouchDiameterForTroop;

    /// <summary>How far before the troop's middle its foremost figure stands.</summary>
    public float Front { get; protected set; }

    /// <summary>From its middle to its sides and to its front, with a little room around the figures, in units of the formation.</summary>
    public Vector2 HalfSize { get; private set; }

    /// <summary>What the figures cover on the screen once all have reached their slots, around its middle and in units of the formation.</summary>
    public Area Cover { get; private set; }

    public Signal OnSizeChanged { get; } = new();

    protected ITroopDataProvider Provider => provider;

    /// <summary>Makes the figures; they fade in over that many milliseconds, if any are given.</summary>
    public abstract void Initialize(FieldObjectTroop troop, int? fadeIn);

    /// <summary>The zoom level or the player's wish for simple troops has changed.</summary>
    public virtual void OnLodChanged(ELevelOfDetail level) { }

    public virtual void UpdateFormation(IReadOnlyList<NetworkMessage.SoldierData> soldiers) { }

    public virtual void SetFormation(bool battle, bool immediate) { }

    public virtual void CommanderLevelup(bool isSubCommander) { }

    public virtual void ChangeCampColor(Color color)
    {
        _campColor = color;
        foreach (var trooper in _troopers)
            trooper.ChangeCampColor(color);
    }

    /// <summary>The troop has turned: everybody runs to where the slot is now.</summary>
    public void DirectionChanged()
    {
        foreach (var trooper in _troopers)
            trooper.SetLocalPosition(trooper.LocalPosition, immediate: false);
        Measure();
    }

    /// <summary>All come out of one place, the troop's middle, and fall in.</summary>
    public void ComeOut()
    {
        foreach (var trooper in _troopers)
        {
            trooper.StartFrom(trooper.Goal * Throng);
            trooper.FadeIn(GateFade);
        }
    }

    public void SetAnimImmediate(AnimationType animation)
    {
        CurrentAnimation = animation;
        foreach (var trooper in _troopers)
            trooper.SetAnimationForce(animation);
    }

    /// <summary>Each figure takes the animation up when it has reached its slot.</summary>
    public void SetAnimInterpolated(AnimationType animation)
    {
        CurrentAnimation = animation;
        foreach (var trooper in _troopers)
            trooper.SetAnimationInterpolation(animation);
    }

    /// <summary>Its fight is lost: some fall where they stand, and the others run with their leader and their flag.</summary>
    public virtual void Rout()
    {
        foreach (var (number, trooper) in _troopers.Index())
        {
            if (number % 3 == 2)
                trooper.Dead();
            else
                trooper.Flee();
        }
        _troopers.Clear();
    }

    /// <summary>Its fight is won.</summary>
    public void Cheer()
    {
        SetAnimImmediate(AnimationType.Salute);
        foreach (var trooper in _troopers)
            trooper.Cheer();
    }

    public void EndCheer()
    {
        foreach (var trooper in _troopers)
            trooper.EndCheer();
    }

    /// <summary>A blow has hit the one who stands nearest, a place as seen from the troop's middle. Nobody throws a large beast back.</summary>
    public void TakeBlow(Vector2 place)
    {
        if (provider.GetAppearanceType() == EAppearanceType.SingleMonster)
            return;
        Trooper? nearest = null;
        var least = float.MaxValue;
        foreach (var trooper in _troopers)
        {
            var distance = Vector2.DistanceSquared(trooper.Goal, place);
            if (distance >= least)
                continue;
            (nearest, least) = (trooper, distance);
        }
        nearest?.ThrowBack();
    }

    /// <summary>Gives all figures back; with a time in milliseconds they fade first.</summary>
    public void Clear(int? fadeOut)
    {
        foreach (var trooper in _troopers)
        {
            if (fadeOut is { } time)
                trooper.FadeOut(time);
            else
                ObjectPool.Keep(trooper.Owner);
        }
        _troopers.Clear();
    }

    protected Trooper SpawnTrooper(string animationKey, int? fadeIn, string soldierId = "")
    {
        var trooper = TakeTrooper();
        trooper.Initialize(provider, provider.IsOwn() ? TroopResource.Instance.GetOwnLook(animationKey) : animationKey, soldierId);
        trooper.SetAnimationForce(CurrentAnimation);
        if (fadeIn is { } time)
            trooper.FadeIn(time);
        return trooper;
    }

    protected Trooper CloneTrooper(Trooper source)
    {
        var twin = TakeTrooper();
        twin.CloneData(provider, source);
        return twin;
    }

    protected void DespawnTrooper(Trooper trooper, bool falls = false)
    {
        _troopers.Remove(trooper);
        if (falls)
            trooper.Dead();
        else
            ObjectPool.Keep(trooper.Owner);
    }

    /// <summary>From the front to the last line.</summary>
    protected void UpdateTroopSize(float depth)
    {
        var settings = TroopResource.Instance;
        Measure();
        CurrentSize = MathF.Max(settings.MinTouchDiameterForTroop, settings.SelectionEffectMargin + depth);
        OnSizeChanged.Raise();
    }

    // The slots have changed.
    private void Measure()
    {
        var (half, low, high) = (Vector2.Zero, Vector2.Zero, Vector2.Zero);
        foreach (var trooper in _troopers)
        {
            half = Vector2.Max(half, Vector2.Abs(trooper.LocalPosition) * Stretch(provider.GetDirectionDegree(), trooper.IsInCrowd));
            (low, high) = (Vector2.Min(low, trooper.Goal), Vector2.Max(high, trooper.Goal));
        }
        HalfSize = half + new Vector2(Elbowroom);
        Cover = Area.Between(low - new Vector2(FigureSize.X / 2, 0), high + FigureSize with { X = FigureSize.X / 2 });
    }

    private Trooper TakeTrooper()
    {
        var trooper = ObjectPool.Take(TroopResource.Instance.TrooperTemplate, provider.GetTrooperBaseTransform())!.Find<Trooper>()!;
        trooper.ChangeCampColor(_campColor);
        _troopers.Add(trooper);
        return trooper;
    }

    /// <summary>Where a figure with this slot stands in a troop that looks this way, clockwise from up.</summary>
    public static Vector2 PlaceOf(Vector2 slot, int degrees, bool isInCrowd) => Turned(slot * Stretch(degrees, isInCrowd), degrees);

    private static Vector2 Stretch(int degrees, bool isInCrowd)
    {
        if (isInCrowd)
            return Vector2.One;
        var (sin, cos) = MathF.SinCos(float.DegreesToRadians(degrees));
        return Vector2.One + Upright * new Vector2(MathF.Abs(sin), MathF.Abs(cos));
    }

    /// <summary>A slot of a troop that looks this way, clockwise from up.</summary>
    public static Vector2 Turned(Vector2 slot, int degrees)
    {
        var (sin, cos) = MathF.SinCos(float.DegreesToRadians(degrees));
        return new Vector2(slot.X * cos + slot.Y * sin, slot.Y * cos - slot.X * sin);
    }

    /// <summary>The angle that turns an effect's x axis to where a troop looks.</summary>
    public static float ToEffectAngle(int degrees) => 90 - degrees;

    public static int DegreeToDirectionIndex(float degree) => (int)MathF.Round(degree / DegreePerDirection) % DirectionCount;

    /// <summary>One facing further towards the target, the shorter way round.</summary>
    public static int GetInterpolatedIndex(int current, int target)
    {
        if (current == target)
            return target;
        if (current < 0 || target < 0)
            return 0;
        var difference = target - current;
        var isClockwise = Math.Abs(difference) <= DirectionHalf ? difference > 0 : difference < 0;
        return (current + (isClockwise ? 1 : DirectionCount - 1)) % DirectionCount;
    }
}
