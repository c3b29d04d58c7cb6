namespace Verdanth;

/// <summary>The state of the game while the player is in one kind of field. Its methods say what the player may do there.</summary>
public abstract class FieldStateMachineBase : StateMachineInstance<FieldContextBase>
{
    private const string Entry = "Entry";

    protected FieldStateMachineBase(FieldContextBase context, EFieldObjectDataType objects)
        : base(context)
    {
        FieldObjectDataType = objects;
        AddTransitionable(Entry, new EmptyState(this));
        SetEntryName(Entry);
    }

    /// <summary>The kind of objects that are shown in this field.</summary>
    public EFieldObjectDataType FieldObjectDataType { get; }

    public virtual bool CanSpawn(EFieldObjectDataType type) => type == FieldObjectDataType;

    public virtual bool CanLongpressEmptyField() => true;

    /// <summary>Whether an arrow at the screen's edge may lead the player to his city.</summary>
    public virtual bool CanGoToMyVillage() => false;

    public virtual bool CanCreateSpawnEffect() => true;

    public virtual bool CanControlMyTroop() => true;

    public override void OnEnter()
    {
        base.OnEnter();
        var fields = FieldTransformManager.Instance;
        fields.MainField.SetActive(Context.FieldLevelType == EClientFieldLevelType.Main);
        fields.SubField.SetActive(Context.FieldLevelType == EClientFieldLevelType.Sub);
        SetActiveMyFieldObjectsByEFieldObjectDataType();
        Context.Enter();
    }

    public override void OnExit()
    {
        base.OnExit();
        FieldObjectContextManager.Instance.DestroyAllFieldObjects(EDestroyReason.ChunkSync);
        Context.Exit();
    }

    // Shows the player's own city and troops if they belong to this field, and hides them otherwise.
    private void SetActiveMyFieldObjectsByEFieldObjectDataType()
    {
        var city = MyCharacterContextManager.Instance.MyCityData;
        foreach (var one in TroopManager.Instance.GetPlayerTroops(bWithScoutTroop: true).Append<FieldObjectCommon?>(city))
            if (one is not null && FieldObjectManager.Instance.GetFieldObject(one.ObjectId) is { } view)
                view.OnActiveChanged.Value = one.FieldObjectDataType == FieldObjectDataType;
    }
}

/// <summary>A state that does nothing.</summary>
public sealed class EmptyState(StateMachineBase machine) : StateBase(machine);

/// <summary>The field of a kingdom, or of a war between kingdoms.</summary>
public sealed class KingdomFieldStateMachine(FieldContextBase context) : FieldStateMachineBase(context, EFieldObjectDataType.Field)
{
    public override bool CanGoToMyVillage() => true;

    public override void OnEnter()
    {
        base.OnEnter();
        if (GameManager.Instance.IsEndLogin && SocialServerManager.Instance.SocialState == SocialServerManager.ESocialState.World)
            EarlyWarningManager.Instance.Initialize();
        ZoomInVillage();
    }

    // Moves the camera to the player's city. During the login, and after an adventure or the introduction's battle, other code does that.
    private static void ZoomInVillage()
    {
        if (
            GameManager.Instance.IsEndLogin
            && FieldManager.Instance.PrevStateName
                is not (nameof(EClientFieldType.ForcedTutorialBattle) or nameof(EClientFieldType.Adventure))
        )
            CameraSettingResource.Instance.TryCameraAction(CameraActionTargetType.MyVillage).Forget();
    }
}
