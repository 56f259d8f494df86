using System.Collections;
using System.Numerics;

public enum GPS_STATE
{
    NONE = 1,
    READY,
    LOCATING,
    SUC,
    FAIL,
    TIMEOUT,
    NOT_ENABLE_BY_USER,
}

/// <summary>
/// Asks once where the phone is. A script adds it, calls <see cref="StartGPS"/> in the same frame, and then asks
/// <see cref="IsFinished"/> until it is.
/// </summary>
public class GPS : Component
{
    const int Patience = 5; // seconds

    [Runtime] public GPS_STATE m_state = GPS_STATE.NONE;
    [Runtime] public Vector2 m_v2LatLng; // degrees

    public void StartGPS() => m_state = GPS_STATE.READY;

    protected override void OnStart() => Start();

    /// <summary>For scripts that ask again, later.</summary>
    public void Start()
    {
        if (m_state != GPS_STATE.READY) return;
        m_state = GPS_STATE.LOCATING;
        StartRoutine(StartGPSService());
    }

    public IEnumerator StartGPSService()
    {
        if (!LocationService.Allowed)
        {
            m_state = GPS_STATE.NOT_ENABLE_BY_USER;
            yield break;
        }
        LocationService.Start();
        int wait = Patience;
        for (; wait > 0 && LocationService.Status == LocationStatus.Initializing; wait--) yield return Wait.Seconds(1);
        if (wait < 1) m_state = GPS_STATE.TIMEOUT;
        else if (LocationService.Status == LocationStatus.Failed) m_state = GPS_STATE.FAIL;
        else
        {
            m_v2LatLng = LocationService.Place;
            m_state = GPS_STATE.SUC;
        }
    }

    public bool IsFinished() => m_state >= GPS_STATE.SUC;
    public bool IsSuc() => m_state == GPS_STATE.SUC;
    public Vector2 GetLatLng() => m_v2LatLng;

    public void StopGPS()
    {
        m_state = GPS_STATE.NONE;
        LocationService.Stop();
    }
}
