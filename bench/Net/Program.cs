// The ways out of the game, each beside something that others use, in the same run. Arguments choose: downloads, tcp, kcp.
// Exit code 1 when one is slower than it may be.

bool good = true;
if (Wanted("downloads")) good &= DownloadBench.Run();
if (Wanted("tcp")) good &= SocketBench.Run(rounds: 5, leastRatio: 0.5);
if (Wanted("kcp")) good &= KcpBench.Run();
return good ? 0 : 1;

bool Wanted(string part) => args.Length == 0 || args.Contains(part);
