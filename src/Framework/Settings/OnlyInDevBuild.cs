using Engine;

namespace SVCore;

/// <summary>Removes its object when a player starts the game, because only developers shall see it.</summary>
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
                // The object leaves its parent now, so that others who count the children in this frame do not find it.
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
