using System.Numerics;
using DataCenter;

namespace Verdanth;

/// <summary>A den of monsters that only rallies can attack. It has a level and disappears after some time.</summary>
public sealed class FieldObjectMonsterNest : FieldObjectCommon, IFieldObjectMonsterNest, INeedActionPoint
{
    private readonly FieldObjectNestBand _band;

    public FieldObjectMonsterNest() => _band = new FieldObjectNestBand(this);

    public int TemplateId { get; private set; }
    public int LevelTemplateId { get; private set; }
    public DateTime SpawnTime { get; private set; }
    public long AliveTimeSec { get; private set; }
    public DataCenter.FieldObjectMonsterNest.DataNode? MonsterNestNode =>
        DataContext.Tables.FieldObjectMonsterNest.GetDataNodeByIndex(TemplateId);

    public DataCenter.FieldObjectMonsterNestLevel.DataNode? LevelDataNode =>
        DataContext.Tables.FieldObjectMonsterNestLevel.GetDataNodeByIndex(LevelTemplateId);

    /// <summary>Whether the nest's monsters have left it to fight.</summary>
    public bool IsLeft => _band.IsAlive;
    public Signal<bool> OnLeft { get; } = new();
    public int NeedActionPoint => MonsterNestNode?.NeedActionPoint ?? 0;

    /// <summary>
    /// The id of the component that draws the nest. It differs from the nest's id, because the component that draws the nest's monsters
    /// uses the nest's id.
    /// </summary>
    public override long ViewId => long.MinValue + ObjectId;

    public override int GetLevel() => LevelDataNode?.Level ?? 1;

    public override string GetName() => this.GetMonsterNestName();

    public override string GetNameBesideLevel() =>
        StringTable.GetNpcNameString($"monsterNest_{GetLevel()}") ?? StringTable.GetNpcNameString("MonsterNest") ?? "";

    public override void InitData(FieldObjectData serverData, EObjectSpawnReason spawnReason)
    {
        base.InitData(serverData, spawnReason);
        if (serverData is not MonsterNestData record)
            return;
        TemplateId = record.templateId;
        LevelTemplateId = record.levelTemplateId;
        SpawnTime = record.spawnTime;
        AliveTimeSec = record.aliveTimeSec;
        UpdateTargetOnMeData(record.targetOnMe);
        _band.Follow(record.battleData, spawnReason);
    }

    public override void Update(FieldObjectUpdateData update)
    {
        base.Update(update);
        if (update is UpdateTroopBattleData battle)
            _band.Follow(battle.battleData, EObjectSpawnReason.FieldSpawn);
    }

    public override void Clear(EDestroyReason reason)
    {
        base.Clear(reason);
        _band.Leave(reason);
    }

    protected override void Defeat()
    {
        base.Defeat();
        _band.Fall();
    }

    protected override ERelationship GetDefaultRelationship() => ERelationship.Opponent;

    public override bool IsSelectCandidatable() => base.IsSelectCandidatable() && IsFieldView;

    public override IInputProcessable OnSelect2(Vector2 screenPosition) => OpenPanel("UIFieldObjectMonsterNestLayerPopup");

    // Starts a rally, since a single troop cannot attack a nest.
    protected internal override bool OnDropInner(IReadOnlyList<IInputVisualizableProxy> grab)
    {
        PanelActions.StartRally(this).Forget();
        return true;
    }
}
