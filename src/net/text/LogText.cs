using System.Collections;
using System.Text;
using OBase.Network;

namespace NetworkMessage;

/// <summary>Builds the text of a message or record for the log. Generated code adds each field by name.</summary>
public sealed class LogText
{
    private readonly StringBuilder _text = new();

    /// <summary>Returns the log entry of a message.</summary>
    internal static string Of(INetworkSerializable message)
    {
        var text = new LogText();
        text._text.Append("{\"type\" : \"")
            .Append(message.GetType().FullName)
            .Append("\",\n\"time\":\"")
            .Append(DateTime.Now)
            .Append("\",\"contents\":{\n");
        message.AppendFields(text);
        return text._text.Append("}},").ToString();
    }

    internal LogText Value(object? data)
    {
        if (data is SharedRecord record)
            Open().Fields(record).Close();
        else if (data != null)
            _text.Append(SharedTypeToString.Plain(data));
        return this;
    }

    internal void Plain(string name, object? value)
    {
        Name(name).Append("\" : ");
        Value(value);
        _text.Append('\n');
    }

    /// <summary>Adds a field with its value on the next line. `missing` is written when the value is null.</summary>
    internal void Block(string name, object? value, string missing = "")
    {
        OpenBlock(name);
        if (value is null)
            _text.Append(missing);
        else
            Value(value);
        _text.Append('\n');
    }

    /// <summary>Adds a field that holds a list. `missing` is written for each item that is null.</summary>
    internal void List(string name, IEnumerable? items, string missing = "")
    {
        Name(name).Append("\":{\n");
        int index = 0;
        foreach (var item in items ?? Array.Empty<object>())
        {
            Name($"{index++}").Append("\" : ");
            if (item is null)
                _text.Append(missing);
            else
                Value(item);
            _text.Append('\n');
        }
        _text.Append("},\n");
    }

    /// <summary>
    /// Returns "***" for a secret, so that its value is not logged. Null, an empty text and 0 stay, to show that no secret is set.
    /// </summary>
    internal static object? Hide(object? secret) => secret is null or "" or 0L ? secret : "***";

    internal LogText OpenBlock(string name)
    {
        _text.Append('\n');
        Name(name).Append("\" :\n");
        return this;
    }

    internal LogText Open()
    {
        _text.Append('{');
        return this;
    }

    internal void Close() => _text.Append("},");

    internal void End() => _text.Append('\n');

    private LogText Fields(SharedRecord record)
    {
        record.AppendFields(this);
        return this;
    }

    private StringBuilder Name(string name) => _text.Append('"').Append(name);

    public override string ToString() => _text.ToString();
}
