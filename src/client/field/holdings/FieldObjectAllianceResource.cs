/*
 * Holds the client's state of a resource field: its template, its type and the alliance that owns
 * it. `InitData` fills this from the spawn record, and `Update` later replaces only the owner's
 * data; both go through `TakeOwner`. `Update` then raises `OnUpdate`, which the drawing component
 * uses to recolour the field.
 */
using System.Numerics;
using DataCenter;

namespace Verdanth;

/// <summary>A resource field. It yields resources to the alliance in whose territory it lies.</summary>
public sealed class FieldObjectAllianceResource : FieldObjectCommon, IHasAlliance
{
    public int TemplateId { get; private set; }
    public EAllianceResourceObjectType AllianceResourceObjectType { get; private set; }

    /// <summary>
    /// Looked up by `TemplateId` on each access, and null if the table has no such row; `GetName`
    /// then looks up the name with an empty id.
    /// </summary>
    public DataCenter.FieldObjectAllianceResourceObject.DataNode? DataNode =>
        DataContext.Tables.FieldObjectAllianceResourceObject.GetDataNodeByIndex(TemplateId);
    public string AllianceInitial { get; private set; } = "";
    public string AllianceName { get; private set; } = "";
    public AllianceSymbol AllianceSymbol { get; private set; } = new();
    public Signal<FieldObjectAllianceResource> OnUpdate { get; } = new();

    public override int GetLevel() => 0;

    public override string GetName() =>
        AllianceUtil.GetFullName(AllianceInitial, StringTable.GetAllianceResourceObjectNameString(DataNode?.Id ?? "") ?? "");

    public override void InitData(FieldObjectData serverData, EObjectSpawnReason spawnReason)
    {
        base.InitData(serverData, spawnReason);
        // A record of another type leaves the template and owner unchanged, though the base class
        // has already processed it.
        if (serverData is not AllianceResourceObjectData record)
            return;
        TemplateId = record.templateId;
        AllianceResourceObjectType = record.resourceType;
        TakeOwner(record.allianceId, record.allianceInitial, record.allianceName, record.symbol);
    }

    public override void Update(FieldObjectUpdateData update)
    {
        if (update is not UpdateAllianceResourceObjectData change)
        {
            base.Update(update);
            return;
        }
        // Read before `TakeOwner` replaces the id. If alliance 7 only changes its symbol, the ids
        // match, so `OnUpdate` is raised but the relationship change is not.
        var previous = AllianceId;
        TakeOwner(change.allianceId, change.allianceInitial, change.allianceName, change.symbol);
        OnUpdate.Raise(this);
        if (previous != AllianceId)
            RaiseRelationShipChanged();
    }

    protected override ERelationship GetDefaultRelationship() => ERelationship.None;

    public override bool IsSelectCandidatable() => base.IsSelectCandidatable() && IsFieldView;

    public override IInputProcessable OnSelect2(Vector2 screenPosition) => OpenPanel("UIFieldObjectAllianceResourceLayerPopup");

    // Troops that are out already can be sent to the field, and wait there. A new troop cannot be sent there from a city.
    public override bool IsDropTargetable(IReadOnlyList<IInputProcessable> grab) =>
        grab.FirstOrDefault() is not FieldObjectCity && base.IsDropTargetable(grab);

    private void TakeOwner(long allianceId, string initial, string name, AllianceSymbol symbol)
    {
        // The id goes last, so whatever `UpdateAllianceId` triggers already finds the new names
        // and symbol.
        AllianceInitial = initial;
        AllianceName = name;
        AllianceSymbol = symbol;
        UpdateAllianceId(allianceId);
    }
}
