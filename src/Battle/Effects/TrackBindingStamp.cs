namespace Ostra.Battle;

/// <summary>Whom a track acts on.</summary>
public enum TrackBindingStamp { Binding_Default, Binding_Src, Binding_Dest, Binding_SrcArea, Binding_DestArea }
