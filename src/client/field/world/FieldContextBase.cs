namespace Verdanth;

public enum EClientFieldLevelType : short
{
    /// <summary>The map of a kingdom, or of a war between kingdoms.</summary>
    Main,

    /// <summary>A small field: an adventure's stage, or the introduction's battle.</summary>
    Sub,
}

/// <summary>
/// The settings of a kind of field, for the terrain, the camera and the objects on the map. A kind that needs more settings has a class of
/// its own, derived from this one.
/// </summary>
public class FieldContextBase(EClientFieldType fieldType) : StateContext
{
    public EClientFieldType FieldType { get; } = fieldType;
    public EClientFieldLevelType FieldLevelType { get; } = LevelOf(fieldType);

    /// <summary>Whether the server sends the objects around the point at which the camera looks.</summary>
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

    /// <summary>The field for which `Prepare` was last called.</summary>
    public FieldManager.FieldEntryData FieldEntryData { get; private set; }

    /// <summary>
    /// Passes the field to the terrain, the camera and the manager of the drawn objects. The terrain comes first, since the camera is held
    /// within its bounds.
    /// </summary>
    public virtual void Prepare(FieldManager.FieldEntryData entry)
    {
        FieldEntryData = entry;
        ChangeTerrainData.Enter(entry);
        CameraManager.Instance.ChangeField(ChangeCameraData);
        // Redraws the ground, since the camera may have another zoom level now.
        TerrainManager.Instance.RefreshChunks();
        FieldObjectManager.Instance.ChangeField(ChangeFieldObjectData);
    }

    /// <summary>Called when this field is shown, after the one before has been left.</summary>
    public virtual void Enter() { }

    /// <summary>Called when the player leaves this field. `Prepare` has already been called for the next one.</summary>
    public virtual void Exit() { }

    public void Repreapre() => Prepare(FieldEntryData);

    public static EClientFieldLevelType LevelOf(EClientFieldType type) =>
        type is EClientFieldType.Kingdom or EClientFieldType.SvS ? EClientFieldLevelType.Main : EClientFieldLevelType.Sub;
}
