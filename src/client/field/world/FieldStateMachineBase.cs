using Engine;
using NetworkMessage;

namespace Verdanth;

/// One kind of field while the player is in it, and what is possible there.
public abstract class FieldStateMachineBase : StateMachineInstance<FieldContextBase>
{
    private const string Entry = "Entry";

    protected FieldStateMachineBase(FieldContextBase context, EFieldObjectDataType objects) : base(context)
    {
        FieldObjectDataType = objects;
        AddTransitionable(Entry, new EmptyState(this));
        SetEntryName(Entry);
    }

    /// The objects that belong to this field.
    public EFieldObjectDataType FieldObjectDataType { get; }

    public virtual bool CanSpawn(EFieldObjectDataType type) => type == FieldObjectDataType;
    public virtual bool CanLongpressEmptyField() => true;

    /// Something may show the player the way home.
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
    }

    public override void OnExit()
    {
        base.OnExit();
        FieldObjectContextManager.Instance?.DestroyAllFieldObjects(EDestroyReason.ChunkSync);
    }

    /// Shows the player's own things that belong here, and hides those of other fields.
    private void SetActiveMyFieldObjectsByEFieldObjectDataType()
    {
        var city = MyCharacterContextManager.Instance.MyCityData;
        foreach (var one in TroopManager.Instance.GetPlayerTroops(bWithScoutTroop: true).Append<FieldObjectCommon?>(city))
            if (one is not null && FieldObjectManager.Instance.GetFieldObject(one.ObjectId) is { } view) view.OnActiveChanged.Value = one.FieldObjectDataType == FieldObjectDataType;
    }
}

/// Does nothing.
public sealed class EmptyState(StateMachineBase machine) : StateBase(machine);

/// A kingdom, also one in which kingdoms fight one another.
public sealed class KingdomFieldStateMachine(FieldContextBase context) : FieldStateMachineBase(context, EFieldObjectDataType.Field)
{
    public override bool CanGoToMyVillage() => true;

    public override void OnEnter()
    {
        base.OnEnter();
        ZoomInVillage();
    }

    // After the login the camera comes to the city by another way, and so it does after the introduction's battle.
    private static void ZoomInVillage()
    {
        if (GameManager.Instance.IsEndLogin && FieldManager.Instance.PrevStateName != nameof(EClientFieldType.ForcedTutorialBattle))
            CameraSettingResource.Instance.TryCameraAction(CameraActionTargetType.MyVillage).Forget();
    }
}

/// How far the challenge of a stage has come.
public enum EAdventureFieldState { Prepare, Ready, Ingame, Result }

/// A stage of the adventure. Its course decides what the player can do; whoever runs it moves the states.
public sealed class AdventureFieldStateMachine : FieldStateMachineBase
{
    public AdventureFieldStateMachine(FieldContextBase context) : base(context, EFieldObjectDataType.InstanceDungeon)
    {
        foreach (var state in Enum.GetNames<EAdventureFieldState>()) AddTransitionable(state, new EmptyState(this));
        SetEntryName(nameof(EAdventureFieldState.Prepare));
    }

    public EAdventureFieldState GetCurrState() => Enum.TryParse<EAdventureFieldState>(GetCurrTransitionableName(), out var state) ? state : EAdventureFieldState.Prepare;

    public override bool CanLongpressEmptyField() => false;
    public override bool CanCreateSpawnEffect() => GetCurrState() != EAdventureFieldState.Prepare;
    public override bool CanControlMyTroop() => GetCurrState() == EAdventureFieldState.Ingame;
}

/// The introduction's battle.
public sealed class ForcedTutorialBattleFieldStateMachine(FieldContextBase context) : FieldStateMachineBase(context, EFieldObjectDataType.InstanceDungeon)
{
    /// True until everything that was put aside for the battle is back in its place.
    public bool IsEnterField { get; set; }
}
