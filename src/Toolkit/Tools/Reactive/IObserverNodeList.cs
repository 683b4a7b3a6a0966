namespace Varnholt.Tools.Rx;

/// <summary>What a subscription needs of the list it belongs to: being taken out of it.</summary>
public interface IObserverNodeList<T>
{
    void UnsubscribeNode(ObserverNode<T> node);
}
