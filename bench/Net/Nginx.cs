/*
 * Starts an nginx process with a configuration written for the folder it is given. The constructor
 * returns only once the server accepts connections, so callers can use Port at once. Dispose stops
 * the process and waits for its end.
 */
using System.Diagnostics;
using System.Net;
using System.Net.Sockets;

/// <summary>An nginx of our own that serves one folder on a free port.</summary>
sealed class Nginx : IDisposable
{
    readonly Process process;

    public Nginx(string folder)
    {
        // Port 0 lets the system pick a free one. The listener is closed before nginx starts,
        // which then binds the same number.
        using (TcpListener free = new(IPAddress.Loopback, 0))
        {
            free.Start();
            Port = ((IPEndPoint)free.LocalEndpoint).Port;
        }
        // Lies beside the served folder, so that configuration and logs are not served themselves.
        string state = Directory.CreateDirectory(folder + "-nginx").FullName;
        File.WriteAllText(state + "/nginx.conf", $$"""
            daemon off;
            user root;   # the folder is closed to others; without effect for other users
            worker_processes 4;
            pid {{state}}/pid;
            error_log {{state}}/error.log crit;
            events { worker_connections 256; }
            http {
              access_log {{state}}/access.log;
              sendfile on;
              client_body_temp_path {{state}}/body;
              proxy_temp_path {{state}}/proxy;
              fastcgi_temp_path {{state}}/fastcgi;
              uwsgi_temp_path {{state}}/uwsgi;
              scgi_temp_path {{state}}/scgi;
              server { listen 127.0.0.1:{{Port}}; root {{folder}}; }
            }
            """);
        process = Process.Start("nginx", ["-c", state + "/nginx.conf", "-e", state + "/error.log"]);
        // Tries for about five seconds, 100 times with 50 ms between, while the port still
        // refuses.
        for (int i = 0; i < 100; i++)
        {
            try
            {
                using TcpClient probe = new("127.0.0.1", Port);
                return;
            }
            catch (SocketException)
            {
                Thread.Sleep(50);
            }
        }
        throw new InvalidOperationException($"nginx does not answer; see {state}/error.log");
    }

    public int Port { get; }

    public void Dispose()
    {
        using Process stop = Process.Start("kill", ["-QUIT", process.Id.ToString()]);
        process.WaitForExit();
        process.Dispose();
    }
}
