namespace DataCenter;

/// <summary>The ids of items that pay for one thing, which client and realm both know.</summary>
public static class SpecialItems
{
    public const string ChangeCivilization = "Material_ChangeCivilization";
    public const string ChangeName = "Material_ChangeNickname";
    public const string ResetAbilities = "Material_AbilityReset";
}
