import { once } from 'node:events';
import { type AddressInfo, connect, createServer, type Socket } from 'node:net';

export interface BadLine {
  port: number;
  /** The port at its other end. */
  leadTo(port: number): void;
  /** The same address over this line. */
  over(url: string): string;
  /** Takes along whatever is on its way, and lets nobody through. */
  cut(): void;
  mend(): void;
  close(): void;
}

export async function openBadLine(): Promise<BadLine> {
  const sockets = new Set<Socket>();
  let isCut = false;
  let target = 0;
  const cutAll = () => {
    for (const socket of sockets) socket.destroy();
  };
  const server = createServer((near) => {
    if (isCut) return near.destroy();
    const far = connect(target, '127.0.0.1');
    const join = (one: Socket, other: Socket) => {
      sockets.add(one);
      one.on('error', () => {});
      one.on('close', () => {
        sockets.delete(one);
        other.destroy();
      });
      one.pipe(other);
    };
    join(near, far);
    join(far, near);
  });
  await once(server.listen(0, '127.0.0.1'), 'listening');
  const { port } = server.address() as AddressInfo;

  const leadTo = (next: number) => void (target = next);
  return {
    port,
    leadTo,
    over(url) {
      const address = new URL(url);
      leadTo(Number(address.port));
      address.hostname = '127.0.0.1';
      address.port = String(port);
      return address.href;
    },
    cut() {
      isCut = true;
      cutAll();
    },
    mend: () => void (isCut = false),
    close() {
      server.close();
      cutAll();
    },
  };
}
