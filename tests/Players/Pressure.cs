namespace Players;

/// <summary>How busy a level has kept its player.</summary>
/// <param name="Guests">In the restaurant at once, on average.</param>
/// <param name="MostGuests">In the restaurant at once.</param>
/// <param name="LongestLine">Guests who waited for a table at once.</param>
/// <param name="Taps">A minute.</param>
/// <param name="Idle">Share of the time in which nobody waited for the player and nothing was dirty.</param>
/// <param name="LongestCalm">Seconds of such time in one piece.</param>
readonly record struct Pressure(double Guests, int MostGuests, int LongestLine, double Taps, double Idle, double LongestCalm);
