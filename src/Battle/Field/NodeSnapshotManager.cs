namespace Ostra.Battle;

public class NodeSnapshotManager : Component;
