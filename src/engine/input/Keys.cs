using System.Text;

namespace Engine;

/// <summary>Passes on what the keyboard does: to the text field that is being edited, or, without one, by signals.</summary>
public static class Keys
{
    private static State Now => Runtime.Part<State>();

    /// <summary>Raised for Escape, which leads back out of whatever is open.</summary>
    public static Signal Back => Now.Back;

    /// <summary>Raised when a key other than Escape goes down while no text field is being edited.</summary>
    public static Signal<Key> Pressed => Now.Pressed;

    public static bool IsDown(Key key) => Now.Down.Contains(key);

    /// <summary>The text field that is being edited; null when none is.</summary>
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

    /// <summary>Types a text in the next frame, just as a player would. For tests.</summary>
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

    // Escape leaves the field. If nothing was written in it, Escape also leads back out of whatever is open.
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

        // When a key is released while another window has the focus, the game is not told.
        protected internal override void Begin(Runtime runtime) => Screen.FocusChanged.Listen(_ => Down.Clear());
    }
}

/// <summary>A component into which text is typed.</summary>
public interface ITakesText
{
    /// <summary>Whether the text is still as it was when the field was entered.</summary>
    bool IsUntouched { get; }

    void OnEntered();
    void OnLeft();

    /// <summary>Called when a key goes down, and each time that a held key repeats.</summary>
    void OnKey(Key key);

    void OnText(Rune character);
}
