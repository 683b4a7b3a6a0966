using Engine;
using Varnholt.Tools;

namespace SVCore;

/// <summary>Something that is to be called once its time has come; the handle by which it is called off.</summary>
public interface IActionHolder
{
    bool IsReady { get; }

    void Call();
}

/// <param name="timeToExecute">Seconds on the clock that <paramref name="realtime"/> chooses.</param>
public abstract class BaseActionHolder(double timeToExecute, bool realtime) : IActionHolder
{
    public bool IsReady => timeToExecute <= Now(realtime);

    public abstract void Call();

    /// <summary>The real clock runs on while the game is paused; the scaled one does not.</summary>
    internal static double Now(bool realtime) => realtime ? Time.BootSeconds : Time.Now;
}

public sealed class ActionHolder(double timeToExecute, bool realtime, Action? action) : BaseActionHolder(timeToExecute, realtime)
{
    public override void Call()
    {
        try
        {
            action?.Invoke();
        }
        catch (Exception error)
        {
            Prod.LogError("Exception in delayed func: " + error, this);
        }
    }
}

public sealed class ActionHolderWParam<T>(double timeToExecute, bool realtime, Action<T>? actionWithParam, T param)
    : BaseActionHolder(timeToExecute, realtime)
{
    public override void Call()
    {
        try
        {
            actionWithParam?.Invoke(param);
        }
        catch (Exception error)
        {
            Prod.LogError("Exception in delayed callback: " + error, this);
        }
    }
}
