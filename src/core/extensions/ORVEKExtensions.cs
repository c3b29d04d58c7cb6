namespace Verdanth;

public static partial class ORVEKExtensions
{
    /// <summary>Returns the attribute of type `T` on this member of an enumeration.</summary>
    [Listed]
    public static T? GetEnumAttribute<T>(this Enum value)
        where T : Attribute => value.GetType().GetMember(value.ToString())[0].GetCustomAttributes(typeof(T), false).First() as T;
}
