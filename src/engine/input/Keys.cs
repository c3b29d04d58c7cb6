using System.Text;

namespace Engine;

/// <summary>What the keyboard does. A text field that is being written in hears it first; without one, the signals do.</summary>
public static class Keys
{
    private static State Now => Runtime.Part<State>();

    /// <summary>Escape, the way back out of whatever is open.</summary>
    public static Signal Back => Now.Back;

    /// <summary>A key went down that no text field took.</summary>
    public static Signal<Key> Pressed => Now.Pressed;

    public static bool IsDown(Key key) => Now.Down.Contains(key);

    /// <summary>What typed texts go to.</summary>
    public static ITakesText? Field
    {
        get => Now.Field;
        set
        {
            var now = Now;
            if (now.Field == value)
                return;
            var left = now.Field;
            now.Field = value;
            left?.OnLeft();
            if (now.Field == value)
                value?.OnEntered();
        }
    }

    /// <summary>For tests: types as a player would, from the next frame on.</summary>
    public static void Type(string text)
    {
        foreach (var character in text.EnumerateRunes())
            InputQueue.Current.Add(new RawInput(RawInputKind.Text) { Character = character.Value });
    }

    public static void Press(Key key)
    {
        InputQueue.Current.Add(new RawInput(RawInputKind.KeyDown) { Key = key });
        InputQueue.Current.Add(new RawInput(RawInputKind.KeyUp) { Key = key });
    }

    internal static void LeaveField(SceneObject? hit)
    {
        if (Now.Field is not Component field)
            return;
        for (var one = hit; one is not null; one = one.Parent)
            if (one == field.Owner)
                return;
        Field = null;
    }

    // Who has written nothing means what lies below the field.
    private static void Leave(ITakesText field)
    {
        var isUntouched = field.IsUntouched;
        Field = null;
        if (isUntouched)
            Now.Back.Raise();
    }

    internal static void Take(in RawInput input)
    {
        var now = Now;
        if (now.Field is Component { IsActive: false })
            Field = null;
        var field = now.Field;
        try
        {
            switch (input.Kind)
            {
                case RawInputKind.KeyDown:
                    now.Down.Add(input.Key);
                    if (input.Key == Key.Escape && field is null)
                        now.Back.Raise();
                    else if (input.Key == Key.Escape)
                        Leave(field!);
                    else if (field is null)
                        now.Pressed.Raise(input.Key);
                    else
                        field.OnKey(input.Key);
                    break;
                case RawInputKind.KeyRepeat:
                    field?.OnKey(input.Key);
                    break;
                case RawInputKind.KeyUp:
                    now.Down.Remove(input.Key);
                    break;
                case RawInputKind.Text:
                    field?.OnText(new Rune(input.Character));
                    break;
            }
        }
        catch (Exception e)
        {
            Log.Exception(e, field?.ToString());
        }
    }

    private sealed class State : RuntimePart
    {
        public readonly Signal Back = new();
        public readonly Signal<Key> Pressed = new();
        public readonly HashSet<Key> Down = [];
        public ITakesText? Field;

        // What is let go elsewhere is never told.
        protected internal override void Begin(Runtime runtime) => Screen.FocusChanged.Listen(_ => Down.Clear());
    }
}

/// <summary>A component that is written in.</summary>
public interface ITakesText
{
    /// <summary>It has the text that it had when it was entered.</summary>
    bool IsUntouched { get; }

    void OnEntered();
    void OnLeft();

    /// <summary>Also each time that a held key repeats itself.</summary>
    void OnKey(Key key);

    void OnText(Rune character);
}
