namespace SVCore;

/// <summary>Marks classes that may ask a <see cref="NodeContainer"/> for services.</summary>
public interface IInjectable;

public interface ITickable
{
    /// <summary>Called once a frame, with its length in seconds.</summary>
    void Tick(float delta, float unscaledDelta);
}

public interface IFixedTickable
{
    /// <summary>Called with every fixed step, with its length in seconds.</summary>
    void FixedTick(float fixedDelta, float fixedUnscaledDelta);
}
