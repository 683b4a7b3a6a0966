namespace Game.Boosts;

/// <summary>One use of a boost in a level.</summary>
public abstract class BoostHandler(BaseBoostConfig config)
{
    public BaseBoostConfig Config { get; } = config;

    public virtual void Deactivate() { }

    public abstract void Activate();

    public virtual bool CanActivate() => true;
}
