using System.Diagnostics.CodeAnalysis;
using DataCenter;
using DataCenter.GlobalVisualEffects;
using NetworkMessage;

namespace Verdanth;

/// <summary>Shortcuts from server records and setting keys to the design tables.</summary>
public static partial class ExtensionMethods
{
    public static DataCenter.Soldier.DataNode? GetSoldierData(this SoldierData soldier) =>
        DataContext.Tables.Soldier?.GetDataNodeByIndex(soldier.templateId);

    /// <summary>Returns the setting's value; 0 until the tables are loaded.</summary>
    public static int GetNodeValue(this EGeneralSetting key) => DataContext.Tables?.GeneralSettingCustomLoader.GetValue(key) ?? 0;

    public static int GetNodeValue(this EAllianceSetting key) => DataContext.Tables?.AllianceSettingCustomLoader.GetValue(key) ?? 0;

    /// <summary>
    /// Picks one of the condition's effects at random, more often the higher its rate. The rate of a single effect is the chance that it
    /// plays at all; otherwise this returns null.
    /// </summary>
    public static EffectNode? GetVisualEffect(this ConditionNode condition)
    {
        var effects = condition.EffectList;
        var left = Chance.Unit() * (effects.Length > 1 ? effects.Aggregate(0f, (sum, effect) => sum + effect.Rate) : 1);
        foreach (var effect in effects)
        {
            left -= effect.Rate;
            if (left < 0)
                return effect;
        }
        return null;
    }

    /// <summary>Whether something that can die is alive. Any other value is valid unless it is its type's default.</summary>
    public static bool IsValid<T>([NotNullWhen(true)] this T? value) =>
        value is ILiving living ? living.IsAlive() : !EqualityComparer<T>.Default.Equals(value, default);

    /// <summary>Returns the steps from one grid cell to the other, without diagonal ones.</summary>
    public static int Abs(Vector2Int from, Vector2Int to) => Math.Abs(from.X - to.X) + Math.Abs(from.Y - to.Y);
}
