/*
 * Keeps the texts of one row in one of two forms: an array with a slot for each language, or a
 * single text with its column number. Both `Read` methods choose the form by
 * `DataContext.Language`, and `Text` hides the choice from the language properties and from
 * `Write`.
 */
namespace DataCenter;

/// <summary>A text in sixteen languages. A row that is read while `DataContext.Language` is set has only that language.</summary>
public abstract class StringRow : Node, IKeyed<string>
{
    private string?[]? _texts;
    private string? _text;
    /// <summary>
    /// The column of `_text`, used only while `_texts` is null.
    /// </summary>
    private int _language;

    [Key]
    public string Id { get; private set; } = "";

    public string Key => Id;

    /// <summary>
    /// These numbers are positions in `TextLanguages.Codes`, so both must change together.
    /// </summary>
    public string? Ko => Text(0);
    public string? En => Text(1);
    public string? Ru => Text(2);
    public string? De => Text(3);
    public string? Fr => Text(4);
    public string? Tk => Text(5);
    public string? Tp => Text(6);
    public string? Tr => Text(7);
    public string? Th => Text(8);
    public string? Idr => Text(9);
    public string? Es => Text(10);
    public string? Pt => Text(11);
    public string? It => Text(12);
    public string? Ms => Text(13);
    public string? Zhs => Text(14);
    public string? Zht => Text(15);

    internal string? Text(int language)
    {
        if (_texts is not null)
            return _texts[language];

        // There is no fallback to English: a row read for "de" answers column 3 and gives null for
        // column 1.
        return language == _language ? _text : null;
    }

    internal override void Read(ref RowReader row)
    {
        Id = row.Text();
        if (DataContext.Language is not { } code)
        {
            _texts = new string?[TextLanguages.Codes.Count];
            for (var i = 0; i < _texts.Length; i++)
                _texts[i] = row.Text();

            return;
        }

        _language = TextLanguages.ColumnOf(code);
        // Columns are read in order, so "de" skips three texts first.
        for (var i = 0; i < _language; i++)
            row.Skip();

        _text = row.Text();
    }

    internal override void Write(ref RowWriter row)
    {
        // A row with one language still fills all 17 columns, with null for the other languages.
        row.Row(1 + TextLanguages.Codes.Count);
        row.Text(Id);
        for (var i = 0; i < TextLanguages.Codes.Count; i++)
            row.Text(Text(i));
    }

    internal override void Read(SheetReader row)
    {
        Id = row.Key(row.Text("id"));
        var texts = new string?[TextLanguages.Codes.Count];
        for (var i = 0; i < texts.Length; i++)
            texts[i] = row.TextOrNull(TextLanguages.Codes[i]);

        if (DataContext.Language is { } code)
        {
            _language = TextLanguages.ColumnOf(code);
            _text = texts[_language];
        }
        else
        {
            _texts = texts;
            row.NeedTranslations(this);
        }
    }
}
