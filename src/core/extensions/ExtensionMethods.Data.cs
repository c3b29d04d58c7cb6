using System.Diagnostics.CodeAnalysis;
using DataCenter;
using DataCenter.GlobalVisualEffects;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>Short ways from records and settings to the design tables.</summary>
public static partial class ExtensionMethods
{
    public static DataCenter.Soldier.DataNode? GetSoldierData(this SoldierData soldier) =>
        DataContext.Tables.Soldier?.GetDataNodeByIndex(soldier.templateId);

    /// <summary>0 before the tables are there.</summary>
    public static int GetNodeValue(this EGeneralSetting key) => DataContext.Tables?.GeneralSettingCustomLoader.GetValue(key) ?? 0;

    public static int GetNodeValue(this EAllianceSetting key) => DataContext.Tables?.AllianceSettingCustomLoader.GetValue(key) ?? 0;

    /// <summary>One of several effects, the likelier the higher its rate. The rate of a single one is the chance that it plays.</summary>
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

    /// <summary>Alive, for things that can die; else something other than the type's default.</summary>
    public static bool IsValid<T>([NotNullWhen(true)] this T? value) =>
        value is ILiving living ? living.IsAlive() : !EqualityComparer<T>.Default.Equals(value, default);

    /// <summary>The steps on a grid from one cell to the other.</summary>
    public static int Abs(Vector2Int from, Vector2Int to) => Math.Abs(from.X - to.X) + Math.Abs(from.Y - to.Y);
}
