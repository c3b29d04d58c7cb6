using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>One kind of field while the player is in it, and what is possible there.</summary>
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

    /// <summary>The objects that belong to this field.</summary>
    public EFieldObjectDataType FieldObjectDataType { get; }

    public virtual bool CanSpawn(EFieldObjectDataType type) => type == FieldObjectDataType;

    public virtual bool CanLongpressEmptyField() => true;

    /// <summary>Something may show the player the way home.</summary>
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

    /// <summary>Shows the player's own things that belong here, and hides those of other fields.</summary>
    private void SetActiveMyFieldObjectsByEFieldObjectDataType()
    {
        var city = MyCharacterContextManager.Instance.MyCityData;
        foreach (var one in TroopManager.Instance.GetPlayerTroops(bWithScoutTroop: true).Append<FieldObjectCommon?>(city))
            if (one is not null && FieldObjectManager.Instance.GetFieldObject(one.ObjectId) is { } view)
                view.OnActiveChanged.Value = one.FieldObjectDataType == FieldObjectDataType;
    }
}

/// <summary>Does nothing.</summary>
public sealed class EmptyState(StateMachineBase machine) : StateBase(machine);

/// <summary>A kingdom, also one in which kingdoms fight one another.</summary>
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

    // After the login the camera comes to the city by another way, and so it does after the introduction's battle and after a stage.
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
