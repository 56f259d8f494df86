[assembly: Engine.GameFolder("casualgame/tessolin")]
