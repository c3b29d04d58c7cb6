using NetworkMessage;

namespace Verdanth;

public enum EClientFieldLevelType : short
{
    /// <summary>As large as a kingdom.</summary>
    Main,

    /// <summary>A small stage.</summary>
    Sub,
}

/// <summary>What belongs to a kind of field: what terrain, camera and views have to know of it. A kind that needs more derives from it.</summary>
public class FieldContextBase(EClientFieldType fieldType) : StateContext
{
    public EClientFieldType FieldType { get; } = fieldType;
    public EClientFieldLevelType FieldLevelType { get; } = LevelOf(fieldType);

    /// <summary>The server tells what stands around the view point.</summary>
    [Listed]
    public bool UseMapSync => FieldLevelType == EClientFieldLevelType.Main;

    public FieldChangeTerrainDataBase ChangeTerrainData { get; protected init; } = new(fieldType);
    public FieldChangeCameraDataBase ChangeCameraData { get; protected init; } =
        new(
            fieldType,
            isExistMyCity: fieldType != EClientFieldType.Adventure,
            useMapSync: LevelOf(fieldType) == EClientFieldLevelType.Main
        );
    public FieldChangeFieldObjectDataBase ChangeFieldObjectData { get; protected init; } = new(fieldType);

    /// <summary>The entry of the last preparation.</summary>
    public FieldManager.FieldEntryData FieldEntryData { get; private set; }

    /// <summary>Hands the field to those who show it: the ground first, since the camera is held within it.</summary>
    public virtual void Prepare(FieldManager.FieldEntryData entry)
    {
        FieldEntryData = entry;
        ChangeTerrainData.Enter(entry);
        CameraManager.Instance.ChangeField(ChangeCameraData);
        // The chunks were laid for the zoom level of the field before.
        TerrainManager.Instance.RefreshChunks();
        FieldObjectManager.Instance.ChangeField(ChangeFieldObjectData);
    }

    /// <summary>The field before has been left, and this one is shown.</summary>
    public virtual void Enter() { }

    /// <summary>The player leaves this field; the next one is prepared already.</summary>
    public virtual void Exit() { }

    public void Repreapre() => Prepare(FieldEntryData);

    public static EClientFieldLevelType LevelOf(EClientFieldType type) =>
        type is EClientFieldType.Kingdom or EClientFieldType.SvS ? EClientFieldLevelType.Main : EClientFieldLevelType.Sub;
}
