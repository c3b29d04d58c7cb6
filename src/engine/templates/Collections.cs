using System.Collections.Concurrent;

namespace Engine;

/// <summary>
/// Makes lists and arrays with one type of items. It is chosen when a file is read, so that making an object needs no search.
/// </summary>
internal abstract class ListMaker
{
    private static readonly ConcurrentDictionary<Type, ListMaker?> Known = [];

    public abstract Type ItemType { get; }

    public abstract object Make(object?[] items);

    /// <summary>Returns null when the type is no list.</summary>
    public static ListMaker? For(Type type) => Known.GetOrAdd(type, Find);

    private static ListMaker? Find(Type type)
    {
        if (type.IsArray)
            return Create(typeof(ArrayMaker<>), type.GetElementType()!);
        if (!type.IsGenericType)
            return null;
        var kind = type.GetGenericTypeDefinition();
        return kind == typeof(List<>) || kind == typeof(IReadOnlyList<>)
            ? Create(typeof(ListMaker<>), type.GetGenericArguments()[0])
            : null;

        static ListMaker Create(Type maker, Type item) => (ListMaker)Activator.CreateInstance(maker.MakeGenericType(item))!;
    }
}

internal sealed class ListMaker<T> : ListMaker
{
    public override Type ItemType => typeof(T);

    public override object Make(object?[] items)
    {
        var list = new List<T>(items.Length);
        foreach (var item in items)
            list.Add((T)item!);
        return list;
    }
}

internal sealed class ArrayMaker<T> : ListMaker
{
    public override Type ItemType => typeof(T);

    public override object Make(object?[] items) => Array.ConvertAll(items, static item => (T)item!);
}

/// <summary>Makes dictionaries of one type: `Map`, or a class derived from it.</summary>
internal abstract class MapMaker
{
    private static readonly ConcurrentDictionary<Type, MapMaker?> Known = [];

    public abstract Type KeyType { get; }
    public abstract Type ItemType { get; }

    public abstract object Make(object[] keys, object?[] items, bool isShared);

    /// <summary>
    /// Makes and reads a dictionary once, so that the runtime compiles its code now. Threads that read templates call this, or the game
    /// would wait for that later.
    /// </summary>
    public abstract void Rehearse(object key);

    /// <summary>Returns null when the type is no `Map`.</summary>
    public static MapMaker? For(Type type) => Known.GetOrAdd(type, Find);

    private static MapMaker? Find(Type type)
    {
        for (var one = type; one is not null; one = one.BaseType)
            if (one.IsGenericType && one.GetGenericTypeDefinition() == typeof(Map<,>))
                return (MapMaker)Activator.CreateInstance(typeof(MapMaker<,,>).MakeGenericType([type, .. one.GetGenericArguments()]))!;
        return null;
    }
}

internal sealed class MapMaker<TMap, TKey, TValue> : MapMaker
    where TMap : Map<TKey, TValue>, new()
    where TKey : notnull
{
    private static bool _isRehearsed;

    public override Type KeyType => typeof(TKey);
    public override Type ItemType => typeof(TValue);

    public override object Make(object[] keys, object?[] items, bool isShared)
    {
        var map = new TMap();
        for (var i = 0; i < keys.Length; i++)
            map[(TKey)keys[i]] = (TValue)items[i]!;
        map.IsShared = isShared;
        return map;
    }

    public override void Rehearse(object key)
    {
        if (_isRehearsed)
            return;
        _isRehearsed = true;
        ((TMap)Make([key], [default(TValue)], isShared: false)).Get((TKey)key);
    }
}
