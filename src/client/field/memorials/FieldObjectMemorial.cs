using System.Numerics;
using DataCenter;
using Engine;
using NetworkMessage;
using MemorialRow = DataCenter.FieldObjectMemorial.DataNode;

namespace Verdanth;

/// <summary>A ruin on a fixed spot that the player digs out, restores and wakes.</summary>
public sealed class FieldObjectMemorial : FieldObjectStayableBase
{
    // So much ground around it must be out of the fog.
    private const float SeenRadius = 10;

    public FieldObjectMemorial(FieldObjectClientGenerateParam param, MemorialRow node)
    {
        Node = node;
        InitData(param.ToRecord(), EObjectSpawnReason.FieldSpawn);
    }

    public MemorialRow Node { get; }

    /// <summary>The id of its spot, by which the server knows it.</summary>
    public int SpawnTemplateId => (int)ObjectId;

    [Listed]
    public int EMemorialType => Node.TemplateId;
    public EMemorialState State { get; private set; } = EMemorialState.Excavatable;
    public Signal<FieldObjectMemorial> OnUpdate { get; } = new();

    public bool IsRestored => State is EMemorialState.Active or EMemorialState.Deactive or EMemorialState.Activating;

    // A spot's id may also be that of one of the server's objects.
    public override long ViewId => -ObjectId - 1;

    public override int GetLevel() => 0;

    /// <summary>What it is shows only when it has been restored.</summary>
    public override string GetName() =>
        (IsRestored ? StringTable.GetMemorialNameString(Node.Id) : StringTable.GetUIString("MemorialNameBeforeRestore")) ?? "";

    public TimeSpan GetRestoreActiveTime() => TimeSpan.FromSeconds(Node.ScoutMemorialRestoreActiveSec);

    /// <summary>With `init` the state is no news to the player.</summary>
    public void UpdateData(MemorialData data, bool init)
    {
        if (data.spawnTemplateId != SpawnTemplateId)
            return;
        var old = State;
        State = data.state;
        if (!init && (old, State) is (EMemorialState.Activating, EMemorialState.Active))
            UIToastManager.Instance.ShowToastFormat("MemorialActiveNotice", GetName());
        if (!init && (old, State) is (EMemorialState.Active, EMemorialState.Deactive))
            UIToastManager.Instance.ShowToastFormat("MemorialDeactiveNotice", GetName());
        OnUpdate.Raise(this);
    }

    public override bool NeedToSpawn() =>
        FieldGame.Current.CanSpawn(FieldObjectDataType) && FieldGame.Current.IsAreaVisible(Position, SeenRadius);

    protected override ERelationship GetDefaultRelationship() => ERelationship.None;

    public override bool IsSelectCandidatable() => base.IsSelectCandidatable() && IsFieldView;

    // Only scouts have work here.
    public override bool IsDropTargetable(IReadOnlyList<IInputProcessable> grab) => false;

    public override IInputProcessable OnSelect2(Vector2 screenPosition)
    {
        if (State == EMemorialState.UnDiscovered)
            return this;
        return IsRestored
            ? OpenPanel("UIFieldObjectMemorialAfterRestoreLayerPopup")
            : OpenPanel("UIFieldObjectMemorialBeforeRestoreLayerPopup");
    }

    // Troops go to the ground beside it: its id names no object of the server's.
    protected internal override bool OnDropInner(IReadOnlyList<IInputVisualizableProxy> grab)
    {
        foreach (var held in grab)
            held.OnDropTo(Position);
        return true;
    }
}
