namespace Verdanth;

public static partial class ORVEKExtensions
{
    /// The attribute on the member of the enumeration that bears this value.
    public static T? GetEnumAttribute<T>(this Enum value) where T : Attribute =>
        value.GetType().GetMember(value.ToString())[0].GetCustomAttributes(typeof(T), false).First() as T;
}
