using System.Numerics;

namespace Engine;

/// <summary>
/// How one member of an object changes during an animation. Its keys are values at certain times, and between two keys it moves from one
/// value to the other. What cannot move, such as a flag, changes at the next key.
/// </summary>
[Inline]
public sealed class Track
{
    private Action<float>? _show;

    /// <summary>The object that changes; null for the object that has the `ClipPlayer` or `TweenPlayer`.</summary>
    public SceneObject? Of { get; set; }

    /// <summary>
    /// The name of what changes: `at`, `scale`, `angle`, `size` or `active`, or a member of a component, such as `Alpha` or
    /// `Picture.Color`.
    /// </summary>
    public string Member { get; set; } = "";

    public TrackKeys Keys { get; set; } = new();

    /// <summary>How the speed changes from each key to the next.</summary>
    public Ease Ease { get; set; } = Ease.Linear;

    /// <summary>
    /// In how many steps the value goes from each key to the next; 0 changes it in every frame. Steps save much drawing when something
    /// large fades slowly.
    /// </summary>
    public int Steps { get; set; }

    internal float Length => Keys.Length;

    internal void Show(SceneObject around, float time) => (_show ??= Bind(Of ?? around))(time);

    private Action<float> Bind(SceneObject one)
    {
        try
        {
            return Member switch
            {
                "at" when one.Rect is { } rect => Move(ReadPoint, Vector2.Lerp, value => rect.Offset = value),
                "at" => Move(ReadPlace, Vector3.Lerp, value => one.LocalPosition = value),
                "scale" => Move(ReadPlace, Vector3.Lerp, value => one.LocalScale = value),
                "angle" => Move(TextValues.Angles, Vector3.Lerp, value => one.LocalAngles = value),
                "size" => Move(ReadPoint, Vector2.Lerp, value => one.MakeRect().Extra = value),
                "active" => Move(text => (bool)TextValues.Read(typeof(bool), text), null, value => one.Active = value),
                _ => BindMember(one),
            };
        }
        catch (FormatException e)
        {
            Log.Error($"{one.Path}: '{Member}' does not move: {e.Message}");
            return static _ => { };
        }
    }

    private Action<float> BindMember(SceneObject one)
    {
        var dot = Member.LastIndexOf('.');
        var name = Member[(dot + 1)..];
        foreach (var component in one.Components)
        {
            if (dot >= 0 && component.GetType().Name != Member[..dot])
                continue;
            if (TemplateTypes.Of(component.GetType())?.Member(name) is not { } member)
                continue;
            if (member.Type == typeof(float))
                return Move(ReadNumber, float.Lerp, member.SetterOf<float>(component));
            if (member.Type == typeof(double))
            {
                var set = member.SetterOf<double>(component);
                return Move(ReadNumber, float.Lerp, value => set(value));
            }
            if (member.Type == typeof(int))
            {
                var set = member.SetterOf<int>(component);
                return Move(ReadNumber, float.Lerp, value => set((int)MathF.Round(value)));
            }
            if (member.Type == typeof(Vector2))
                return Move(ReadPoint, Vector2.Lerp, member.SetterOf<Vector2>(component));
            if (member.Type == typeof(Color))
                return Move(Color.Parse, Color.Mix, member.SetterOf<Color>(component));
            return Move(text => TextValues.Read(member.Type, text), null, value => member.Set(component, value));
        }
        throw new FormatException("there is no such member");
    }

    private Action<float> Move<T>(Func<string, T> read, Func<T, T, float, T>? mix, Action<T> set)
    {
        var keys = Keys.All.Select(key => (key.Time, Value: read(key.Value))).ToArray();
        if (keys.Length == 0)
            throw new FormatException("it has no keys");
        return time =>
        {
            var next = 0;
            while (next < keys.Length && keys[next].Time <= time)
                next++;
            if (next == 0)
                set(keys[0].Value);
            else if (next == keys.Length || mix is null)
                set(keys[next - 1].Value);
            else
            {
                var (a, b) = (keys[next - 1], keys[next]);
                var part = (time - a.Time) / (b.Time - a.Time);
                if (Steps > 0)
                    part = MathF.Floor(part * Steps) / Steps;
                set(mix(a.Value, b.Value, Ease.Apply(part)));
            }
        };
    }

    private static float ReadNumber(string text) => TextValues.Numbers(text, 1)[0];

    private static Vector2 ReadPoint(string text) => new(TextValues.Numbers(text, 2));

    // Reads x, y and z. A single number stands for both x and y, and z is 1 unless it is given.
    private static Vector3 ReadPlace(string text) =>
        text.Trim().Count(character => character == ' ') == 2
            ? new Vector3(TextValues.Numbers(text, 3))
            : new Vector3(new Vector2(TextValues.Numbers(text, 2)), 1);
}

/// <summary>The keys of a track: times in seconds, each with a value, such as "0 0.94, 0.16 1".</summary>
public sealed class TrackKeys
{
    public IReadOnlyList<(float Time, string Value)> All { get; private init; } = [];

    public float Length => All.Count == 0 ? 0 : All[^1].Time;

    public static TrackKeys Parse(string text) =>
        new()
        {
            All =
            [
                .. text.Split(',', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries)
                    .Select(ReadKey)
                    .OrderBy(key => key.Time),
            ],
        };

    private static (float Time, string Value) ReadKey(string key)
    {
        var blank = key.IndexOf(' ');
        return blank > 0
            ? (TextValues.Numbers(key[..blank], 1)[0], key[(blank + 1)..].Trim())
            : throw new FormatException($"'{key}' should be a time and a value");
    }
}
