/// <summary>The screens of the drawn-punch game. Scripts know it without a namespace.</summary>
public enum GameState { None, Loading, Main, Battle, GameOver }
