using SVCore;
using Varnholt.Tools;

namespace Services.Network;

/// <summary>Finds the processor for each reply.</summary>
public sealed class ProcessorsNode : TypedFacadeNode<ProcessorsNode>
{
    readonly List<BaseProcessor> _processors = [];

    protected override void OnConstruct() => RegisterInParent(this);

    protected override Task OnActivate()
    {
        _processors.Clear();
        foreach (var type in BaseProcessor.Registered)
        {
            var processor = (BaseProcessor)Activator.CreateInstance(type)!;
            _processors.Add(processor);
            Container.Inject(processor, processor);
        }
        return Task.CompletedTask;
    }

    /// <returns>The result for the sender; null when no processor takes the command.</returns>
    public NetResult? Process(BaseCommand command, string? text, object? reply)
    {
        var processor = _processors.Find(each => each.CanProcess(command));
        if (processor == null)
            Prod.LogError($"Processor for command {command.GetType().Name} not found!");
        return processor?.Process(command, text, reply);
    }
}
