namespace Engine;

public enum LocationStatus { Stopped, Initializing, Running, Failed }

/// <summary>Where the phone is. It takes a while to find out; ask each frame. The answers come from the device profile.</summary>
public static class LocationService
{
    static float? started;

    static LocationProfile Profile => Device.Profile.Location;

    /// <summary>Whether the phone's owner allows it.</summary>
    public static bool Allowed => Profile.Allowed;

    public static LocationStatus Status =>
        started is not { } since ? LocationStatus.Stopped
        : !Allowed ? LocationStatus.Failed
        : Clock.RealTime - since < Profile.StartSeconds ? LocationStatus.Initializing
        : Profile.Fails ? LocationStatus.Failed
        : LocationStatus.Running;

    /// <summary>Latitude and longitude in degrees; 0 unless the service runs.</summary>
    public static Vector2 Place => Status == LocationStatus.Running ? new(Profile.Latitude, Profile.Longitude) : default;

    public static void Start() => started ??= Clock.RealTime;
    public static void Stop() => started = null;
}
