using System.Numerics;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// A troop on the map: its soldiers in rows behind a banner, going where the troop goes and looking where it looks.
public class Troop : FieldObjectBase
{
    // Eight ways to look; the last three are mirrored.
    private const int Directions = 8, Drawn = 5;

    private const float SmallestSize = 0.6f;

    private const double StepSeconds = 0.1, StrikeSeconds = 0.12, IdleSeconds = 0.5;

    [Below] private List<TroopFigure> _figures = [];

    /// There while it fights.
    private SceneObject? _fight;

    private int _direction = -1;
    private string _action = "";

    public FieldObjectTroop? TroopData => FieldObjectData as FieldObjectTroop;

    public override void Initialize(FieldObjectCommon data, FieldObjectCommon.EObjectSpawnReason reason)
    {
        base.Initialize(data, reason);
        if (TroopData is not { } troop) return;
        (_direction, _action) = (-1, "");
        troop.OnPositionChanged.Listen(Use, place => UpdatePosition(new Vector3(place, 0)));
        troop.OnDirectionChanged.Listen(Use, Look);
        troop.OnTroopStateChanged.Listen(Use, _ => Look());
        troop.OnBattleStateChanged.Listen(Use, _ => Look());
        troop.OnSoldiersChanged.Listen(Use, _ => Muster());
        Muster();
        // A simple troop is its leader alone.
        Options.SubscribeSimplification(isSimple => _figures.Skip(1).ForEach(figure => figure.Owner.Active = !isSimple)).EndWith(Use);
    }

    // Up to a level troops keep their size on the screen.
    protected override float Size
    {
        get
        {
            if (CameraSettingResource.Instance is not { TroopFixedSizeBaseDistance: > 0 } settings) return 1;
            var farthest = settings.LODSettingData.Get(settings.TroopFixedSizeMaxLOD)?.MaxDistanceFromViewPoint ?? 0;
            return MathF.Max(SmallestSize, MathF.Min(CameraManager.Instance.DistanceFromViewPoint, farthest) / settings.TroopFixedSizeBaseDistance);
        }
    }

    protected override Vector2 Reach => new Vector2(3, 1) * Size;

    protected virtual string GetLeader() => "banner";

    /// Who marches, for each kind that it has.
    protected virtual IReadOnlyList<string> GetSoldiers() =>
        TroopData?.Soldiers.Where(static group => group.amount > 0).Select(static group => group.GetSoldierData()?.AnimationKey).OfType<string>().Distinct().ToList() ?? [];

    // Who stands where: the leader in front, then row by row.
    private void Muster()
    {
        var soldiers = GetSoldiers();
        for (var i = 0; i < _figures.Count; i++)
            _figures[i].Who = i == 0 ? GetLeader() : soldiers.Count > 0 ? soldiers[(i - 1) * soldiers.Count / (_figures.Count - 1)] : "infantry";
        _direction = -1;
        Look();
    }

    private void Look()
    {
        if (TroopData is not { } troop) return;
        var way = troop.GetCurrentDirection();
        // 0 looks up the map, then clockwise.
        var direction = (int)MathF.Round(MathUtil.GetDegree(Vector2.Zero, way) * Directions / 360f) % Directions;
        var action = troop.CurrentBattleState == EBattleState.Battle ? "strike" : troop.IsMovingState ? "walk" : "idle";
        if (direction == _direction && action == _action) return;
        (_direction, _action) = (direction, action);
        if (_fight is not null) _fight.Active = action == "strike";
        var isMirrored = direction >= Drawn;
        var seconds = action switch { "strike" => StrikeSeconds, "walk" => StepSeconds, _ => IdleSeconds };
        foreach (var figure in _figures) figure.Show(action, isMirrored ? Directions - direction : direction, isMirrored, seconds);
    }
}

/// Monsters: they have a leader of their own kind.
public sealed class NpcTroop : Troop
{
    protected override Vector2 Reach => new Vector2(3.4f, 3) * Size;

    public override bool DoesOccludeDeco => true;

    protected override string GetLeader() => (FieldObjectData as FieldObjectNpcTroop)?.LevelNode?.BannermanAnimationKey ?? "barbarian";
}

/// One figure of a troop.
public sealed class TroopFigure : Component
{
    [Required] private WorldSprite _sprite = null!;
    [Required] private FlipBook _book = null!;

    /// By the names of the figures' drawings.
    public string Who { get; set; } = "infantry";

    public void Show(string action, int facing, bool isMirrored, double seconds)
    {
        _sprite.Mirror = isMirrored;
        _book.Interval = seconds;
        var book = FieldSprites.GetBook($"troops/{Who}-{action}-{facing}");
        _book.Show(book.Count > 0 ? book : FieldSprites.GetBook($"troops/{Who}-walk-{facing}"));
    }
}
