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
/// Offers the <see cref="IRemoteValues"/>: first those of the last run, then the ones that the server sends. A value that the game
/// cannot use is logged, and the one that ships with the game holds instead.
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
        return _fields.ToDictionary(static field => field.Name, DefaultOf);

        object DefaultOf(FieldInfo field)
        {
            var value = field.GetValue(container)!;
            return field.FieldType.IsEnum ? value.ToString()! : value;
        }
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
                var message = $"The remote variable {field.Name} stays {field.GetValue(container)}: {error.Message}";
                Prod.LogException(new InvalidDataException(message, error));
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
        _record.IsInitialized.Where(static isLoaded => isLoaded)
            .Take(1)
            .Subscribe(_ => _variables.VariablesContainer.Value = _record.Variables)
            .AddTo(LifetimeBag);
    }

    static object Check(FieldInfo field, object value)
    {
        if (value is float and not (> -LargestCameraScale and <= LargestCameraScale))
            throw new InvalidDataException($"{value} is out of all proportion");
        if (value is not string name || !field.FieldType.IsEnum)
            return value;
        if (Enum.TryParse(field.FieldType, name, ignoreCase: true, out var known) && Enum.IsDefined(field.FieldType, known))
            return known;
        throw new InvalidDataException($"there is no \"{name}\"");
    }
}
