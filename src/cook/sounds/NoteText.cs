using System.Globalization;

namespace Cook.Sounds;

/// <summary>
/// Reads notes written as text, such as `D4:1 F#4+A4 .:1/2 G4! | 800>2000:0.3`. A note is a pitch, by name or in hertz; with `+` several
/// sound together. `:` sets the length in beats, which also holds for the notes after it. `>` glides to another pitch, `!` is strong, `?`
/// is soft, and `.` is a rest. A bar line `|` must stand at the end of a bar, so that a miscounted bar is reported.
/// </summary>
public sealed class NoteText(double beatSeconds, double beatsInBar)
{
    // The position of each letter in this text is its number of semitones above C.
    private const string Semitones = "C D EF G A B";

    /// <summary>
    /// Returns the notes, and the beats that they take together. `line` and `column` say where in its file the text begins.
    /// </summary>
    public (List<Note> Notes, double Beats) Read(string text, int line, int column)
    {
        List<Note> notes = [];
        double at = 0,
            length = 1;
        for (var i = 0; i < text.Length; )
        {
            if (char.IsWhiteSpace(text[i]))
            {
                (line, column) = text[i] == '\n' ? (line + 1, 1) : (line, column + 1);
                i++;
                continue;
            }
            var end = i;
            while (end < text.Length && !char.IsWhiteSpace(text[end]))
                end++;
            var token = text[i..end];
            if (token == "|")
            {
                if (Math.Abs(at / beatsInBar - Math.Round(at / beatsInBar)) > 1e-6)
                    throw Fault(
                        FormattableString.Invariant($"this bar line stands at beat {at % beatsInBar + 1:0.##} of a bar of {beatsInBar}")
                    );
            }
            else
                Add(token);
            column += end - i;
            i = end;
        }
        return (notes, at);

        void Add(string token)
        {
            // `!` and `?` may stand before or after the length.
            var force = token.Aggregate(
                1f,
                (force, mark) =>
                    mark switch
                    {
                        '!' => force * 1.35f,
                        '?' => force * 0.65f,
                        _ => force,
                    }
            );
            token = token.Replace("!", "").Replace("?", "");
            if (token.IndexOf(':') is >= 0 and var colon)
            {
                length = Fraction(token[(colon + 1)..]) ?? throw Fault($"'{token}' has no length in beats after the colon");
                token = token[..colon];
            }
            if (token != ".")
            {
                foreach (var one in token.Split('+'))
                {
                    var glide = one.IndexOf('>');
                    var from = Pitch(glide < 0 ? one : one[..glide]);
                    var to = glide < 0 ? from : Pitch(one[(glide + 1)..]);
                    notes.Add(new Note(at * beatSeconds, length * beatSeconds, from, to, force));
                }
            }
            at += length;
        }

        double Pitch(string name)
        {
            if (double.TryParse(name, CultureInfo.InvariantCulture, out var hertz) && hertz is >= 10 and <= 20000)
                return hertz;
            if (name.Length >= 2 && name[0] != ' ' && Semitones.IndexOf(name[0]) is >= 0 and var step)
            {
                var sharp = name[1] switch
                {
                    '#' => 1,
                    'b' => -1,
                    _ => 0,
                };
                if (
                    int.TryParse(name[(sharp == 0 ? 1 : 2)..], NumberStyles.None, CultureInfo.InvariantCulture, out var octave)
                    && octave < 10
                )
                    return 440 * Math.Pow(2, octave - 4 + (step + sharp - 9) / 12.0);
            }
            throw Fault($"'{name}' is no pitch: write D4, F#4, Bb3 or a frequency");
        }

        SoundFault Fault(string cause) => new(line, column, cause);
    }

    /// <summary>Reads `2`, `0.5` or `1/3`. Returns null for anything else, and for numbers that are not above 0.</summary>
    public static double? Fraction(string text)
    {
        var slash = text.IndexOf('/');
        var below = 1.0;
        if (slash >= 0 && !double.TryParse(text[(slash + 1)..], CultureInfo.InvariantCulture, out below))
            return null;
        return
            double.TryParse(slash < 0 ? text : text[..slash], CultureInfo.InvariantCulture, out var above)
            && above / below is > 0 and < 10000 and var value
            ? value
            : null;
    }
}
