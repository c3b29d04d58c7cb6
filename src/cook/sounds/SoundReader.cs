using System.Xml;
using System.Xml.Linq;
using Cook.Sounds.Instruments;

namespace Cook.Sounds;

/// <summary>
/// Reads the description of a sound:
///
///     &lt;Sound tempo="80" loop="true" room="1.8">
///       &lt;Pluck gain="-6" pan="-0.3" at="1 9">D4:1 F#4 A4:2 | ...&lt;/Pluck>
///     &lt;/Sound>
///
/// Each element is an instrument with its notes (`NoteText`), or with several `Phrase` elements that hold notes. `at` names the bars from
/// which the notes are played.
/// </summary>
public static class SoundReader
{
    public static Score Read(string file)
    {
        XElement root;
        try
        {
            root = XDocument.Load(file, LoadOptions.SetLineInfo).Root!;
        }
        catch (XmlException e)
        {
            throw new SoundFault(e.LineNumber, e.LinePosition, e.Message);
        }
        if (root.Name != "Sound")
            throw Settings.At(root, $"a sound begins with Sound, not {root.Name}");

        var settings = new Settings(root);
        var beat = 60 / settings.Number("tempo", 60, 10, 600);
        var bar = settings.Number("bar", 4, 0.25, 64);
        var loops = settings.Text("loop") is "true";
        var bars = settings.Number("bars", 0, 0, 1000);
        var score = new Score
        {
            Names = settings.Text("names")?.Split(' ', StringSplitOptions.RemoveEmptyEntries) ?? [],
            Loudness = (float)settings.Number("loudness", -20, -60, -6),
            Room = settings.Number("room", 0, 0, 10),
        };
        settings.End();

        var end = 0.0;
        foreach (var element in root.Elements())
            end = Math.Max(end, ReadPart(element, score, beat, bar));
        if (score.Parts.Count == 0)
            throw Settings.At(root, "nothing plays here");
        // A sound that repeats lasts whole bars, so that the next round keeps the beat.
        if (bars > 0 && end > bars + 1e-6)
            throw settings.Fault("bars", FormattableString.Invariant($"the notes take {end:0.##} bars"));
        if (loops)
            score.LoopSeconds = (bars > 0 ? bars : Math.Ceiling(end - 1e-6)) * bar * beat;
        return score;
    }

    // Adds an instrument's notes to the score, and returns after how many bars they end.
    private static double ReadPart(XElement element, Score score, double beat, double bar)
    {
        var settings = new Settings(element);
        var instrument =
            Instrument.Create(element.Name.LocalName, settings)
            ?? throw Settings.At(element, $"there is no instrument {element.Name.LocalName}, but {Instrument.Names}");
        var gain = (float)Loudness.Ratio(settings.Number("gain", 0, -60, 24));
        var pan = (float)settings.Number("pan", 0, -1, 1);
        var room = (float)settings.Number("room", 1, 0, 4);
        var octave = Math.Pow(2, settings.Number("octave", 0, -4, 4));
        var strum = settings.Number("strum", 0, 0, 0.5);
        var loose = settings.Number("loose", 0, 0, 0.2);
        var places = Places(settings);
        settings.End();

        List<Note> all = [];
        var end = 0.0;
        // Makes the notes sound as if played by hand: `loose` delays each a little by chance, and `strum` lets the notes of a chord follow
        // one another.
        var chance = new Random(score.Parts.Count + 1);
        foreach (var phrase in element.Elements())
        {
            if (phrase.Name != "Phrase")
                throw Settings.At(phrase, $"an instrument has notes and Phrase, no {phrase.Name.LocalName}");
            var own = new Settings(phrase);
            var bars = Places(own);
            own.End();
            Play(phrase, bars);
        }
        if (!element.HasElements)
            Play(element, places);
        score.Parts.Add(new Part(instrument, gain, pan, room, all));
        return end;

        void Play(XElement notesOf, double[] bars)
        {
            var text =
                notesOf.Nodes().OfType<XText>().FirstOrDefault() ?? throw Settings.At(notesOf, $"{notesOf.Name.LocalName} has no notes");
            var (notes, beats) = new NoteText(beat, bar).Read(
                text.Value,
                ((IXmlLineInfo)text).LineNumber,
                ((IXmlLineInfo)text).LinePosition
            );
            foreach (var place in bars)
            {
                end = Math.Max(end, place - 1 + beats / bar);
                var (last, within) = (-1.0, 0);
                foreach (var note in notes)
                {
                    within = note.Start == last ? within + 1 : 0;
                    last = note.Start;
                    var start = (place - 1) * bar * beat + note.Start + within * strum + loose * chance.NextDouble();
                    var force = note.Force * (1 + (loose > 0 ? 0.16f * (chance.NextSingle() - 0.5f) : 0));
                    all.Add(note with { Start = start, Pitch = note.Pitch * octave, EndPitch = note.EndPitch * octave, Force = force });
                }
            }
        }
    }

    private static double[] Places(Settings settings) =>
        [
            .. (settings.Text("at") ?? "1")
                .Split(' ', StringSplitOptions.RemoveEmptyEntries)
                .Select(place =>
                    NoteText.Fraction(place) is >= 1 and { } bar ? bar : throw settings.Fault("at", $"'{place}' is no bar; the first is 1")
                ),
        ];
}
