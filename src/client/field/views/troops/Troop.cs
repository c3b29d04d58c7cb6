using System.Numerics;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>A troop on the map: its soldiers in rows behind a banner, going where the troop goes and looking where it looks.</summary>
public class Troop : FieldObjectBase
{
    private const float SmallestSize = 0.6f;

    [Below]
    private List<Figure> _figures = [];

    /// <summary>There while it fights.</summary>
    private SceneObject? _fight;

    private int _direction = -1;
    private string _action = "";

    public FieldObjectTroop? TroopData => FieldObjectData as FieldObjectTroop;

    public override void Initialize(FieldObjectCommon data, FieldObjectCommon.EObjectSpawnReason reason)
    {
        base.Initialize(data, reason);
        if (TroopData is not { } troop)
            return;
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
            if (CameraSettingResource.Instance is not { TroopFixedSizeBaseDistance: > 0 } settings)
                return 1;
            var farthest = settings.LODSettingData.Get(settings.TroopFixedSizeMaxLOD)?.MaxDistanceFromViewPoint ?? 0;
            return MathF.Max(
                SmallestSize,
                MathF.Min(CameraManager.Instance.DistanceFromViewPoint, farthest) / settings.TroopFixedSizeBaseDistance
            );
        }
    }

    protected override Vector2 Reach => new Vector2(3, 1) * Size;

    protected virtual string GetLeader() => "banner";

    /// <summary>Who marches, for each kind that it has.</summary>
    protected virtual IReadOnlyList<string> GetSoldiers() =>
        TroopData
            ?.Soldiers.Where(static group => group.amount > 0)
            .Select(static group => group.GetSoldierData()?.AnimationKey)
            .OfType<string>()
            .Distinct()
            .ToList()
        ?? [];

    // Who stands where: the leader in front, then row by row.
    private void Muster()
    {
        var soldiers = GetSoldiers();
        for (var i = 0; i < _figures.Count; i++)
            _figures[i].Who =
                i == 0 ? GetLeader()
                : soldiers.Count > 0 ? soldiers[(i - 1) * soldiers.Count / (_figures.Count - 1)]
                : "infantry";
        _direction = -1;
        Look();
    }

    private void Look()
    {
        if (TroopData is not { } troop)
            return;
        var way = troop.GetCurrentDirection();
        // In eighths, clockwise from up.
        var direction = (int)MathF.Round(MathUtil.GetDegree(Vector2.Zero, way) / 45f) % 8;
        var action =
            troop.CurrentBattleState == EBattleState.Battle ? "strike"
            : troop.IsMovingState ? "walk"
            : "idle";
        if (direction == _direction && action == _action)
            return;
        (_direction, _action) = (direction, action);
        if (_fight is not null)
            _fight.Active = action == "strike";
        foreach (var figure in _figures)
            figure.Show(action, direction);
    }
}

/// <summary>Monsters: they have a leader of their own kind.</summary>
public sealed class NpcTroop : Troop
{
    protected override Vector2 Reach => new Vector2(3.4f, 3) * Size;

    public override bool DoesOccludeDeco => true;

    protected override string GetLeader() => (FieldObjectData as FieldObjectNpcTroop)?.LevelNode?.BannermanAnimationKey ?? "barbarian";
}
