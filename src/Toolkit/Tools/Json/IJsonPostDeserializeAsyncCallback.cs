namespace Varnholt.Tools;

/// <summary>An object that <see cref="JSON"/> calls on the main thread once it was created and filled.</summary>
public interface IJsonPostDeserializeAsyncCallback
{
    void PostDeserialize();
}
