namespace Game.Equipment;

public sealed class TableView : AnimatedViewBase;
