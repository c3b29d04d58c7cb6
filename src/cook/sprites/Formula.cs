using System.Globalization;
using System.Text;
using DataCenter;

namespace Cook.Sprites;

/// <summary>
/// Replaces the formulas in an attribute's braces: `{roof}`, `{w * 2}`, `{shade(roof, 74)}`, `{age > 2 ? gold : clay}`. Values are texts;
/// those that read as numbers can be calculated with. `docs/sprites.md` lists the functions.
/// </summary>
public sealed class Formula : FormulaReader
{
    // How much of its colour each visible face of a solid shows, in percent. The light comes from the upper left.
    private const double TopLight = 112;
    private const double LeftLight = 98;
    private const double RightLight = 74;

    private readonly Variables _variables;

    private Formula(string text, Variables variables)
        : base(text) => _variables = variables;

    /// <summary>Replaces every `{formula}` in the text.</summary>
    public static string Fill(string text, Variables variables)
    {
        var filled = new StringBuilder();
        var at = 0;
        for (int open; (open = text.IndexOf('{', at)) >= 0; )
        {
            var close = text.IndexOf('}', at);
            if (close < open)
                throw new FormatException($"'{text}' has a brace without its partner");
            filled.Append(text, at, open - at).Append(Evaluate(text[(open + 1)..close], variables));
            at = close + 1;
        }
        return at == 0 ? text : filled.Append(text, at, text.Length - at).ToString();
    }

    /// <summary>Returns the value of a formula that is given without braces.</summary>
    public static string Evaluate(string formula, Variables variables) => new Formula(formula, variables).Whole().ToString();

    public static bool IsTrue(string value) => FormulaValue.Of(value).IsTrue;

    protected override FormulaValue Find(string name) =>
        FormulaValue.Of(_variables.Find(name) ?? throw new FormatException($"nothing sets '{name}'"));

    protected override FormulaValue Value(double number) => new(Math.Round(number, 3));

    protected override FormulaValue Call(string name, List<FormulaValue> given) =>
        (name, given) switch
        {
            ("top", [var colour]) => Shade(colour, TopLight),
            ("left", [var colour]) => Shade(colour, LeftLight),
            ("right", [var colour]) => Shade(colour, RightLight),
            ("shade", [var colour, var percent]) => Shade(colour, percent.Number),
            ("mix", [var from, var to, var percent]) => Mix(from, to, percent.Number / 100),
            ("iso", [var x, var y]) => Iso(x.Number, y.Number, 0),
            ("iso", [var x, var y, var z]) => Iso(x.Number, y.Number, z.Number),
            ("abs", [var number]) => Value(Math.Abs(number.Number)),
            ("sin", [var degrees]) => Value(Math.Sin(degrees.Number * Math.PI / 180)),
            ("cos", [var degrees]) => Value(Math.Cos(degrees.Number * Math.PI / 180)),
            _ => base.Call(name, given),
        };

    // Returns the point of the drawing for a position on the ground grid. x runs to the lower right, y to the lower left and z up, all in
    // cells. The variable `cell` is a cell's width.
    private FormulaValue Iso(double x, double y, double z)
    {
        var half = Find("cell").Number / 2;
        return new(0, $"{Value((x - y) * half)},{Value((x + y) * half / 2 - z * half)}");
    }

    private static FormulaValue Shade(FormulaValue colour, double percent) => Colour(Channels(colour).Select(part => part * percent / 100));

    private static FormulaValue Mix(FormulaValue from, FormulaValue to, double share) =>
        Colour(Channels(from).Zip(Channels(to), (a, b) => a + (b - a) * share));

    private static FormulaValue Colour(IEnumerable<double> channels) =>
        new(0, "#" + string.Concat(channels.Select(part => ((int)Math.Round(Math.Clamp(part, 0, 255))).ToString("x2"))));

    private static double[] Channels(FormulaValue value)
    {
        var colour = value.ToString();
        if (colour.Length == 4)
            colour = $"#{colour[1]}{colour[1]}{colour[2]}{colour[2]}{colour[3]}{colour[3]}";
        if (colour.Length != 7 || colour[0] != '#' || !int.TryParse(colour.AsSpan(1), NumberStyles.HexNumber, null, out var number))
            throw new FormatException($"'{colour}' is not a colour such as #c86a4a");
        return [number >> 16, number >> 8 & 255, number & 255];
    }
}
