namespace SVCore;

/// <summary>A way in which a hint moves or changes. A hint has several, and each acts only while it is active.</summary>
public interface IFTBehaviour
{
    bool IsActive { get; }

    /// <summary>True while the hint must not go, because this behaviour has not finished and completed it yet.</summary>
    bool IsBlockingRelease { get; }

    void Launch();

    /// <summary>Begins anew, because the hint is shown again.</summary>
    void Reset();

    void Update();
}
