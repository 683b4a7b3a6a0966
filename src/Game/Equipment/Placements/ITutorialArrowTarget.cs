namespace Game.Equipment;

/// <summary>Something that a lesson can point at.</summary>
public interface ITutorialArrowTarget
{
    void SetTutorialArrow(bool isShown);
}
