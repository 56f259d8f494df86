namespace Utility;

/// <summary>Counts the frames of each half second, and keeps the least, the most and the sum of these measurements.</summary>
public class FPSUtility
{
    const float fpsMeasurePeriod = 0.5f;

    int m_FpsAccumulator;
    float m_FpsNextPeriod;
    uint m_nMinFps;
    uint m_nMaxFps;
    uint m_nFpsCount;
    uint m_nTotalFps;

    /// <summary>Frames a second, as last measured.</summary>
    public uint currentFps { get; private set; }

    public void Start() => m_FpsNextPeriod = Clock.RealTime + fpsMeasurePeriod;

    /// <summary>Once a frame.</summary>
    public void Update()
    {
        m_FpsAccumulator++;
        if (Clock.RealTime <= m_FpsNextPeriod) return;
        currentFps = (uint)(m_FpsAccumulator / fpsMeasurePeriod);
        m_FpsAccumulator = 0;
        m_FpsNextPeriod = Clock.RealTime + fpsMeasurePeriod;

        m_nFpsCount++;
        m_nTotalFps += currentFps;
        if (m_nMinFps == 0 || currentFps < m_nMinFps) m_nMinFps = currentFps;
        m_nMaxFps = Math.Max(m_nMaxFps, currentFps);
    }

    /// <summary>Forgets all measurements but the last.</summary>
    public void Clean() => m_nFpsCount = m_nTotalFps = m_nMinFps = m_nMaxFps = 0;

    public uint GetMinFps() => m_nMinFps;
    public uint GetMaxFps() => m_nMaxFps;
    public uint GetFpsCount() => m_nFpsCount;
    public uint GetTotalFps() => m_nTotalFps;
}
