using System.Reactive;

namespace Engine;

/// <summary>Something that tells every change of its content, whatever it is.</summary>
public interface IChanging
{
    /// <summary>Without the present content.</summary>
    IObservable<Unit> Changed { get; }
}
