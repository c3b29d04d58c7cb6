namespace DataCenter;

/// <summary>The ids of items that can be used for one purpose only. Client and realm share them.</summary>
public static class SpecialItems
{
    public const string ChangeCivilization = "Material_ChangeCivilization";
    public const string ChangeName = "Material_ChangeNickname";
    public const string ResetAbilities = "Material_AbilityReset";
}
