using Engine;

namespace SVCore;

/// <summary>For objects of a scene that only developers shall see: what becomes of them when a player starts the game.</summary>
public sealed class OnlyInDevBuild : Behaviour
{
    public enum Action
    {
        DoNothing = 0,
        Destroy = 1,
        DestroyImmediate = 2,
        Deactivate = 3,
    }

    public Action ActionOnProd;

    protected override void OnWake()
    {
        if (App.IsDevelopment)
            return;
        switch (ActionOnProd)
        {
            case Action.Destroy:
                // Whoever counts the children in this frame finds it gone already.
                SceneObject.SetActive(false);
                Transform.SetParent(null);
                SceneObject.Destroy();
                break;
            case Action.DestroyImmediate:
                SceneObject.DestroyNow();
                break;
            case Action.Deactivate:
                SceneObject.SetActive(false);
                break;
        }
    }
}
