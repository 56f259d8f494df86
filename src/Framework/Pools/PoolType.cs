/// <summary>
/// What <see cref="Ostra.Base.GameObjectPool.GetPrefabPoolGameObject"/> pools, each kind with a limit and a switch of its own.
/// </summary>
public enum PoolType
{
    ParticleSystemDriver,
    BuffFx,
    BuffIcon,
    MpEffect,
    HudEffect,
    IntroductionBubble,
    WinningStreak,
}
