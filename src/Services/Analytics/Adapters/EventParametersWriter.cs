using System.Globalization;
using Varnholt.Tools;

namespace Services.Analytics;

/// <summary>Puts the values of an event into the container that a service takes. Each event begins with an empty one.</summary>
public abstract class EventParametersWriter
{
    public abstract void Write(string name, string value);

    public abstract void Write(string name, int value);

    public abstract void Write(string name, long value);

    public abstract void Write(string name, bool value);

    public abstract void Write(string name, double value);

    public void WriteParameters(IReadOnlyList<EventParameter>? parameters)
    {
        Clear();   // an event that could not be written to its end has left something
        foreach (var parameter in parameters ?? [])
        {
            switch (parameter.Type)
            {
                case ParameterType.String: Write(parameter.Name, parameter.StringValue); break;
                case ParameterType.Bool: Write(parameter.Name, parameter.BoolValue); break;
                case ParameterType.Int: Write(parameter.Name, parameter.IntValue); break;
                case ParameterType.Long: Write(parameter.Name, parameter.LongValue); break;
                case ParameterType.Double: Write(parameter.Name, parameter.DoubleValue); break;
                default: Prod.LogError($"Unknown parameter type {parameter.Type}"); break;
            }
        }
    }

    protected abstract void Clear();
}

public sealed class ObjectDictionaryParametersWriter : EventParametersWriter
{
    Dictionary<string, object> _parameters = [];

    public override void Write(string name, string value) => _parameters.Add(name, value);

    public override void Write(string name, int value) => _parameters.Add(name, value);

    public override void Write(string name, long value) => _parameters.Add(name, value);

    public override void Write(string name, bool value) => _parameters.Add(name, value);

    public override void Write(string name, double value) => _parameters.Add(name, value);

    public Dictionary<string, object> BuildParams()
    {
        var built = _parameters;
        _parameters = [];
        return built;
    }

    protected override void Clear() => _parameters.Clear();
}

/// <summary>Writes for services that know nothing but texts.</summary>
public sealed class StringDictionaryParametersWriter : EventParametersWriter
{
    Dictionary<string, string> _parameters = [];

    public override void Write(string name, string value) => _parameters.Add(name, value);

    public override void Write(string name, int value) => Write(name, (long)value);

    public override void Write(string name, long value) => _parameters.Add(name, value.ToString(CultureInfo.InvariantCulture));

    public override void Write(string name, bool value) => _parameters.Add(name, value.ToString());

    public override void Write(string name, double value) => _parameters.Add(name, value.ToString(CultureInfo.InvariantCulture));

    public Dictionary<string, string> BuildParams()
    {
        var built = _parameters;
        _parameters = [];
        return built;
    }

    protected override void Clear() => _parameters.Clear();
}

/// <param name="Value">A text, a long or a double.</param>
public readonly record struct AppAnalyticsParameter(string Name, object Value);

public sealed class AppAnalyticsParametersWriter : EventParametersWriter
{
    readonly List<AppAnalyticsParameter> _parameters = [];

    public override void Write(string name, string value) => _parameters.Add(new(name, value));

    public override void Write(string name, int value) => Write(name, (long)value);

    public override void Write(string name, long value) => _parameters.Add(new(name, value));

    public override void Write(string name, bool value) => _parameters.Add(new(name, value.ToString()));

    public override void Write(string name, double value) => _parameters.Add(new(name, value));

    public AppAnalyticsParameter[] BuildParams()
    {
        AppAnalyticsParameter[] built = [.. _parameters];
        _parameters.Clear();
        return built;
    }

    protected override void Clear() => _parameters.Clear();
}
