import { once } from 'node:events';
import { type AddressInfo, connect, createServer, type Socket } from 'node:net';

/** A TCP proxy whose connections a test can interrupt. */
export interface BreakableProxy {
  port: number;
  /** Sets the port that the proxy connects to. */
  setTargetPort(port: number): void;
  /** Returns the URL with the proxy's port, and connects the proxy to the original one. */
  redirectUrl(url: string): string;
  /** Closes all connections and refuses new ones until `restore` is called. Data on its way is lost. */
  interrupt(): void;
  restore(): void;
  close(): void;
}

export async function createBreakableProxy(): Promise<BreakableProxy> {
  const sockets = new Set<Socket>();
  let isInterrupted = false;
  let targetPort = 0;
  const closeSockets = () => {
    for (const socket of sockets) socket.destroy();
  };
  const server = createServer((incoming) => {
    if (isInterrupted) return incoming.destroy();
    const outgoing = connect(targetPort, '127.0.0.1');
    const forward = (source: Socket, destination: Socket) => {
      sockets.add(source);
      source.on('error', () => {});
      source.on('close', () => {
        sockets.delete(source);
        destination.destroy();
      });
      source.pipe(destination);
    };
    forward(incoming, outgoing);
    forward(outgoing, incoming);
  });
  await once(server.listen(0, '127.0.0.1'), 'listening');
  const { port } = server.address() as AddressInfo;

  const setTargetPort = (newPort: number) => void (targetPort = newPort);
  return {
    port,
    setTargetPort,
    redirectUrl(url) {
      const address = new URL(url);
      setTargetPort(Number(address.port));
      address.hostname = '127.0.0.1';
      address.port = String(port);
      return address.href;
    },
    interrupt() {
      isInterrupted = true;
      closeSockets();
    },
    restore: () => void (isInterrupted = false),
    close() {
      server.close();
      closeSockets();
    },
  };
}
