namespace SVCore;

/// <summary>One way in which a hint moves or changes. A hint has several, and each acts only while it is active.</summary>
public interface IFTBehaviour
{
    bool IsActive { get; }

    /// <summary>It still has to do something with a hint that goes, and completes it itself.</summary>
    bool IsBlockingRelease { get; }

    void Launch();

    /// <summary>The hint is shown anew.</summary>
    void Reset();

    void Update();
}
