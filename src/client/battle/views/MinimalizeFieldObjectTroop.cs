namespace Verdanth;

/// <summary>
/// The marker that stands for a troop while the camera is far away. Each kind of monster has a marker of its own, and all of these have one
/// colour.
/// </summary>
public sealed class MinimalizeFieldObjectTroop : MinimalizeFieldObjectBase
{
    public enum EType
    {
        Npc_Barbarian = 1,
        UserTroop,
        RallyNpc,
        Npc_Summon,
        Npc_Guardian,
        Npc_Vozizid,
        RaidBoss,
    }

    private Map<EType, Sprite> _typeSprites = [];
    private Color _npcColor = Color.White;

    public override void Initialize(FieldObjectCommon? one)
    {
        base.Initialize(one);
        if (one is not null && _typeSprites.Get(TypeOf(one)) is { } sprite)
            Renderer.Sprite = sprite;
    }

    protected override Color GetColor(FieldObjectCommon one) => TypeOf(one) == EType.UserTroop ? base.GetColor(one) : _npcColor;

    private static EType TypeOf(FieldObjectCommon one) =>
        one switch
        {
            FieldObjectNpcTroop { NpcType: ENPCType.Summon } => EType.Npc_Summon,
            FieldObjectNpcTroop { NpcType: ENPCType.Guardian } => EType.Npc_Guardian,
            FieldObjectNpcTroop { NpcType: ENPCType.Vozizid } => EType.Npc_Vozizid,
            FieldObjectNpcTroop => EType.Npc_Barbarian,
            { FieldObjectType: EFieldObjectType.RallyNPC } => EType.RallyNpc,
            { FieldObjectType: EFieldObjectType.RaidBoss } => EType.RaidBoss,
            _ => EType.UserTroop,
        };
}
