// Who looks somewhere and what faces somewhere share two sides.
global using LookDirection = Game.Equipment.FacingSide;
