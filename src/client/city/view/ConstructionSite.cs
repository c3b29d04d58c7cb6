using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>
/// What stands where something is built. New buildings have a site that grows with the work; for an upgrade scaffolding stands before the
/// building.
/// </summary>
public sealed class ConstructionSite : Component, IPooled
{
    public const int Steps = 5;

    public const float FallSeconds = 0.5f;

    private const float SpringSeconds = 0.25f;

    // What is left of its height when its planks lie on the ground.
    private const float Fallen = 0.12f;

    // From the site's left corner, and its size beside a building of no cells and for each cell more.
    private const float CraneAside = 0.3f;
    private const float CraneBefore = -0.06f;
    private const float CraneSize = 0.55f;
    private const float CraneGrowth = 0.13f;

    // The camera's slant would make it squat. Each step begins low and springs up.
    private static readonly Vector3 Stature = new(1.06f, 1.14f, 1);
    private static readonly Vector3 Ducked = new(1.14f, 0.96f, 1);

    private readonly AssetSlot<Sprite> _sprite = new();
    private readonly TweenSlot _spring = new();

    [Required]
    private WorldSprite _site = null!;

    /// <summary>Builders and their things, placed at the front corner.</summary>
    private SceneObject? _workers;

    /// <summary>Swings at the left corner, larger beside large buildings.</summary>
    [Required]
    private WorldSprite _crane = null!;

    /// <summary>How far the site has grown, from 1 to `Steps`; 0 until it is shown.</summary>
    public int Step { get; private set; }

    public void Show(int size, float progress, bool isUpgrade) =>
        ShowStep(size, 1 + Math.Clamp((int)(progress * Steps), 0, Steps - 1), isUpgrade);

    public void ShowStep(int size, int step, bool isUpgrade)
    {
        if (step != Step)
            Spring(from: isUpgrade ? Stature : Ducked);
        Step = step;
        var side = Math.Clamp(size, 1, 4);
        _site.Sprite = _sprite.Get(isUpgrade ? $"city/scaffold-{side}" : $"city/site-{side}-{step}", Life);
        if (_workers is not null)
            _workers.LocalPosition = new Vector3(0, -GridPosition.HeightCriterion * size, 0);
        _crane.Owner.LocalPosition = new Vector3(CraneAside - side / 2f, CraneBefore, 0);
        _crane.Owner.LocalScale = new Vector3(CraneSize + CraneGrowth * side, CraneSize + CraneGrowth * side, 1);
    }

    public void OnReused()
    {
        Step = 0;
        _site.Alpha = _crane.Alpha = 1;
        if (_workers is not null)
            _workers.Active = true;
    }

    public void OnReturn() { }

    /// <summary>Its planks come down, and it goes back to its pool.</summary>
    public void Fall()
    {
        if (_workers is not null)
            _workers.Active = false;
        _spring.Kill();
        _spring.Start(() => Tween.Float(Life, static () => 0, Sink, 1, FallSeconds).Ease(Ease.InQuad).OnEnd(() => ObjectPool.Keep(Owner)));
    }

    private void Sink(float way)
    {
        _site.Owner.LocalScale = Stature with { Y = Stature.Y * float.Lerp(1, Fallen, way) };
        _site.Alpha = _crane.Alpha = 1 - way * way;
    }

    private void Spring(Vector3 from)
    {
        _spring.Kill();
        _site.Owner.LocalScale = from;
        _spring.Start(() => _site.Owner.ScaleTo(Stature, SpringSeconds).Ease(Ease.OutBack));
    }
}
