namespace SVCore;

/// <summary>Marks whoever may ask a <see cref="NodeContainer"/> for services.</summary>
public interface IInjectable;

public interface ITickable
{
    /// <summary>Once a frame, in seconds.</summary>
    void Tick(float delta, float unscaledDelta);
}

public interface IFixedTickable
{
    /// <summary>Once a fixed step, in seconds.</summary>
    void FixedTick(float fixedDelta, float fixedUnscaledDelta);
}
