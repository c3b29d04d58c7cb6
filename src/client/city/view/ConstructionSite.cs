using System.Numerics;

namespace Verdanth;

/// <summary>
/// The drawing of construction. A new building has a site that grows with the work; an upgrade has a scaffold in front of the building.
/// </summary>
public sealed class ConstructionSite : Component, IPooled
{
    public const int Steps = 5;

    public const float FallSeconds = 0.5f;

    private const float SpringSeconds = 0.25f;

    // Fraction of a scaffold's height that is left when its planks lie on the ground.
    private const float FallenHeight = 0.12f;

    // Map units from the site's left corner to the crane, to the right and up.
    private const float CraneRight = 0.3f;
    private const float CraneUp = -0.06f;

    // Scale of the crane: a basis, and what each cell of the building's side adds.
    private const float CraneScale = 0.55f;
    private const float CraneScalePerCell = 0.13f;

    // Usual scale of the site. It makes up for the camera's slant, which would make the site look squat.
    private static readonly Vector3 UsualScale = new(1.06f, 1.14f, 1);

    // Scale at which a new step of the site begins, before it springs up to the usual one.
    private static readonly Vector3 DuckedScale = new(1.14f, 0.96f, 1);

    private readonly AssetSlot<Sprite> _sprite = new();
    private readonly TweenSlot _spring = new();

    [Required]
    private WorldSprite _site;

    // The builders and their tools, at the site's front corner.
    private SceneObject? _workers;

    // A crane that swings at the site's left corner. It is larger beside large buildings.
    [Required]
    private WorldSprite _crane;

    /// <summary>How far the site has grown, from 1 to `Steps`; 0 until it is shown.</summary>
    public int Step { get; private set; }

    public void Show(int size, float progress, bool isUpgrade) =>
        ShowStep(size, 1 + Math.Clamp((int)(progress * Steps), 0, Steps - 1), isUpgrade);

    public void ShowStep(int size, int step, bool isUpgrade)
    {
        if (step != Step)
            Spring(from: isUpgrade ? UsualScale : DuckedScale);
        Step = step;
        var side = Math.Clamp(size, 1, 4);
        _site.Sprite = _sprite.Get(isUpgrade ? $"city/scaffold-{side}" : $"city/site-{side}-{step}", Life);
        if (_workers is not null)
            _workers.LocalPosition = new Vector3(0, -GridPosition.HeightCriterion * size, 0);
        _crane.Owner.LocalPosition = new Vector3(CraneRight - side / 2f, CraneUp, 0);
        _crane.Owner.LocalScale = new Vector3(CraneScale + CraneScalePerCell * side, CraneScale + CraneScalePerCell * side, 1);
    }

    public void OnReused()
    {
        Step = 0;
        _site.Alpha = _crane.Alpha = 1;
        if (_workers is not null)
            _workers.Active = true;
    }

    public void OnReturn() { }

    /// <summary>Lets the scaffold collapse, and returns it to its pool.</summary>
    public void Fall()
    {
        if (_workers is not null)
            _workers.Active = false;
        _spring.Kill();
        _spring.Start(() => Tween.Float(Life, static () => 0, Sink, 1, FallSeconds).Ease(Ease.InQuad).OnEnd(() => ObjectPool.Keep(Owner)));
    }

    private void Sink(float share)
    {
        _site.Owner.LocalScale = UsualScale with { Y = UsualScale.Y * float.Lerp(1, FallenHeight, share) };
        _site.Alpha = _crane.Alpha = 1 - share * share;
    }

    private void Spring(Vector3 from)
    {
        _spring.Kill();
        _site.Owner.LocalScale = from;
        _spring.Start(() => _site.Owner.ScaleTo(UsualScale, SpringSeconds).Ease(Ease.OutBack));
    }
}
