using System.Numerics;

namespace Verdanth;

/// <summary>
/// The field of the tutorial's battle. The player's city is moved onto it, and back to its real position when the battle is left.
/// </summary>
public sealed class ForcedTutorialBattleFieldStateMachine(FieldContextBase context)
    : FieldStateMachineBase(context, EFieldObjectDataType.InstanceDungeon)
{
    public override bool CanLongpressEmptyField() => false;

    public override void OnEnter()
    {
        base.OnEnter();
        PutCity(((ForcedTutorialBattleFieldContext)Context).CityPosotion);
    }

    public override void OnExit()
    {
        base.OnExit();
        if (!GameStarter.GameWillExit)
            PutCity(MyCharacterContextManager.Instance.CityPosition);
    }

    private static void PutCity(Vector2 place)
    {
        MyCharacterContextManager.Instance.MyCityData?.UpdatePosition(place);
        VillageManager.Instance.MyVillage?.MoveTo(new Vector3(place, 0));
        VillageManager.Instance.SetActiveMyVillage(true);
    }
}
