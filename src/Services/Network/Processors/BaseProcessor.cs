using SVCore;
using Varnholt.Tools;

namespace Services.Network;

/// <summary>
/// Turns the reply to one kind of command into the result for its sender, and may act on it. <see cref="ProcessorsNode"/> makes one
/// processor of each registered type.
/// </summary>
public abstract class BaseProcessor : IInjectable
{
    static readonly List<Type> _registered =
    [
        typeof(ProcessorSaveGameMetaGet), typeof(ProcessorSaveGameSet), typeof(ProcessorSaveGameGet),
        typeof(ProcessorLinkAccount), typeof(ProcessorUnlinkAccount),
    ];

    public static IReadOnlyList<Type> Registered => _registered;

    /// <summary>Adds a processor for a command of the game's own. Call it before the network service starts.</summary>
    public static void Register<T>() where T : BaseProcessor, new()
    {
        if (_registered.Contains(typeof(T)))
            Prod.LogError($"BaseProcessor type '{typeof(T).FullName}' is already registered!");
        else
            _registered.Add(typeof(T));
    }

    public abstract bool CanProcess(BaseCommand command);

    internal abstract NetResult? Process(BaseCommand command, string? text, object? reply);
}

/// <inheritdoc/>
public abstract class Processor<TCommand, TNetResponse, TResponse> : BaseProcessor
    where TCommand : BaseCommand<TNetResponse, TResponse>
    where TNetResponse : class
    where TResponse : NetResult, new()
{
    public override bool CanProcess(BaseCommand command) => command is TCommand;

    /// <param name="text">The reply as it came, if it was a text.</param>
    protected abstract TResponse Process(TCommand command, string? text, TNetResponse reply);

    internal override NetResult? Process(BaseCommand command, string? text, object? reply) =>
        Process((TCommand)command, text, (TNetResponse)reply!);
}
