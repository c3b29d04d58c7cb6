using System.Collections;
using System.Text;
using OBase.Network;

namespace NetworkMessage;

/// <summary>Puts a message or record together for the log. The generated code names each field and the form it takes.</summary>
public sealed class LogText
{
    private readonly StringBuilder _text = new();

    /// <summary>A message's whole entry.</summary>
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

    /// <summary>missing is what stands for an absent value.</summary>
    internal void Block(string name, object? value, string missing = "")
    {
        OpenBlock(name);
        if (value is null)
            _text.Append(missing);
        else
            Value(value);
        _text.Append('\n');
    }

    /// <summary>missing is what stands for an absent item.</summary>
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

    /// <summary>What a secret shows in place of its value; whether there is one may be seen.</summary>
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
