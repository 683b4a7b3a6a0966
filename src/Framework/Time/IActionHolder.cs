using Engine;
using Varnholt.Tools;

namespace SVCore;

/// <summary>An action that is called when its time has come. It is also the handle by which the action is called off.</summary>
public interface IActionHolder
{
    bool IsReady { get; }

    void Call();
}

/// <param name="timeToExecute">The time of the action, in seconds.</param>
/// <param name="realtime">Uses the real clock, which runs on while the game is paused.</param>
public abstract class BaseActionHolder(double timeToExecute, bool realtime) : IActionHolder
{
    public bool IsReady => timeToExecute <= Now(realtime);

    public abstract void Call();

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
