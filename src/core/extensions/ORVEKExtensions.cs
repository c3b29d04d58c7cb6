namespace Verdanth;

public static partial class ORVEKExtensions
{
    /// <summary>The attribute on the member of the enumeration that bears this value.</summary>
    public static T? GetEnumAttribute<T>(this Enum value)
        where T : Attribute => value.GetType().GetMember(value.ToString())[0].GetCustomAttributes(typeof(T), false).First() as T;
}
