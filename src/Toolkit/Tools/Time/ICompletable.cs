namespace Varnholt.Tools;

/// <summary>Something that is over at some point.</summary>
public interface ICompletable
{
    bool IsCompleted { get; }
}
