// People look to the same two sides to which equipment faces.
global using LookDirection = Game.Equipment.FacingSide;
