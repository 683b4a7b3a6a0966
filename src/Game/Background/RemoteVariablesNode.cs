using System.IO;
using System.Linq;
using System.Reflection;
using Engine.Streams;
using Game.Models;
using Services.Analytics;
using Services.RemoteConfig;
using SVCore;
using Varnholt.Tools;
using Varnholt.Tools.Rx;

namespace Game.Background;

/// <summary>
/// Offers the <see cref="IRemoteValues"/>: first those of the last run, then whatever comes from afar. What comes is checked, and a value
/// that the game cannot use stays what it usually is.
/// </summary>
public sealed class RemoteVariablesNode : TypedFacadeNode<IRemoteValues>, IRemoteValuesProxy
{
    const string PropertyPrefix = "AB_";
    const float LargestCameraScale = 4;

    static readonly FieldInfo[] _fields = typeof(RemoteVariablesContainer).GetFields(BindingFlags.Public | BindingFlags.Instance);

    [InjectMark] readonly RemoteVariablesSaveData _record = null!;
    readonly RemoteVariables _variables = new();

    public IRemoteValues Values => _variables;

    public IReadOnlyDictionary<string, object> GetDefaults()
    {
        var container = _variables.VariablesContainer.Value;
        return _fields.ToDictionary(static field => field.Name, field => field.FieldType.IsEnum ? field.GetValue(container)!.ToString()! : field.GetValue(container)!);
    }

    public void OnConfigUpdated(IRemoteValuesProvider provider)
    {
        var container = new RemoteVariablesContainer();
        foreach (var field in _fields)
        {
            try
            {
                if (!provider.TryGetValue(field.Name, field.FieldType.IsEnum ? typeof(string) : field.FieldType, out var value))
                    continue;
                field.SetValue(container, Check(field, value));
                AnalyticsManager.Set(PropertyPrefix + field.Name, value);
            }
            catch (Exception error) when (error is FormatException or OverflowException or KeyNotFoundException or InvalidDataException)
            {
                Prod.LogException(new InvalidDataException($"The remote variable {field.Name} stays {field.GetValue(container)}: {error.Message}", error));
            }
        }
        _variables.VariablesContainer.Value = container;
        _record.SetVariables(container);
    }

    protected override void OnConstruct() => RegisterInParent(_variables);

    protected override void OnActivated()
    {
        base.OnActivated();
        RemoteVariablesManager.RemoteValuesProxy = this;
        _record.IsInitialized.Where(static isLoaded => isLoaded).Take(1).Subscribe(_ => _variables.VariablesContainer.Value = _record.Variables).AddTo(LifetimeBag);
    }

    static object Check(FieldInfo field, object value) => value switch
    {
        string name when field.FieldType.IsEnum => Enum.TryParse(field.FieldType, name, ignoreCase: true, out var known) && Enum.IsDefined(field.FieldType, known)
            ? known : throw new InvalidDataException($"there is no \"{name}\""),
        float and not (> -LargestCameraScale and <= LargestCameraScale) => throw new InvalidDataException($"{value} is out of all proportion"),
        _ => value,
    };
}
