using System.Reactive;

namespace Engine;

/// <summary>Something that tells every change of its content, whatever it is.</summary>
public interface IChanging
{
    /// <summary>Tells every change, but not the present content, and after those who follow a single kind of change.</summary>
    IObservable<Unit> Changed { get; }
}
