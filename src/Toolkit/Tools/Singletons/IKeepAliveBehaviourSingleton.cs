namespace Varnholt.Tools;

/// <summary>Marks a <see cref="BehaviourSingleton{T}"/> that survives the change of scenes.</summary>
public interface IKeepAliveBehaviourSingleton;
