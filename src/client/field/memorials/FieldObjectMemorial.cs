using System.Numerics;
using DataCenter;
using MemorialRow = DataCenter.FieldObjectMemorial.DataNode;

namespace Verdanth;

/// <summary>A memorial at a fixed spot on the map, which the player digs out, restores and wakes.</summary>
public sealed class FieldObjectMemorial : FieldObjectStayableBase
{
    // The memorial's radius in map units, when `FogData.IsAreaVisible` checks whether fog hides it.
    private const float SeenRadius = 10;

    public FieldObjectMemorial(FieldObjectClientGenerateParam param, MemorialRow node)
    {
        Node = node;
        InitData(param.ToRecord(), EObjectSpawnReason.FieldSpawn);
    }

    public MemorialRow Node { get; }

    /// <summary>The id of the memorial's spot, which the server uses as the memorial's id.</summary>
    public int SpawnTemplateId => (int)ObjectId;

    [Listed]
    public int EMemorialType => Node.TemplateId;
    public EMemorialState State { get; private set; } = EMemorialState.Excavatable;
    public Signal<FieldObjectMemorial> OnUpdate { get; } = new();

    public bool IsRestored => State is EMemorialState.Active or EMemorialState.Deactive or EMemorialState.Activating;

    // The id of the component that draws the memorial. It is negative, since the memorial's own id may also be the id of one of the
    // server's objects.
    public override long ViewId => -ObjectId - 1;

    public override int GetLevel() => 0;

    /// <summary>The name of the memorial's kind, which is only shown once it is restored.</summary>
    public override string GetName() =>
        (IsRestored ? StringTable.GetMemorialNameString(Node.Id) : StringTable.GetUIString("MemorialNameBeforeRestore")) ?? "";

    public TimeSpan GetRestoreActiveTime() => TimeSpan.FromSeconds(Node.ScoutMemorialRestoreActiveSec);

    /// <summary>Applies the memorial's state that the server has sent. If `init` is true, the player is not told of the change.</summary>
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

    // Nothing can be dropped on a memorial, since only scouts work on it.
    public override bool IsDropTargetable(IReadOnlyList<IInputProcessable> grab) => false;

    public override IInputProcessable OnSelect2(Vector2 screenPosition)
    {
        if (State == EMemorialState.UnDiscovered)
            return this;
        return IsRestored
            ? OpenPanel("UIFieldObjectMemorialAfterRestoreLayerPopup")
            : OpenPanel("UIFieldObjectMemorialBeforeRestoreLayerPopup");
    }

    // Sends the troops to the memorial's position. They cannot have the memorial itself as their target, since the server has no such
    // object.
    protected internal override bool OnDropInner(IReadOnlyList<IInputVisualizableProxy> grab)
    {
        foreach (var held in grab)
            held.OnDropTo(Position);
        return true;
    }
}
