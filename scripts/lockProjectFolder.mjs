import { createHash } from 'node:crypto';
import { createServer } from 'node:net';

/**
 * Makes sure that `npm start` runs only once in a folder. Otherwise both would build into the same files and
 * write to the same accounts. For each folder, a certain port is kept open as a lock, which the system
 * releases when the process ends. Returns null, or the port if it is already in use.
 */
export const lockProjectFolder = (folder = process.cwd()) =>
  new Promise((returnBusyPort) => {
    // Choose a port below those that systems assign automatically.
    const lockPort = 20_000 + (createHash('sha256').update(folder).digest().readUInt16BE() % 10_000);
    const lockServer = createServer((socket) => socket.destroy());
    lockServer.unref();
    lockServer.once('error', ({ code }) => returnBusyPort(code === 'EADDRINUSE' ? lockPort : null));
    lockServer.listen(lockPort, '127.0.0.1', () => returnBusyPort(null));
  });
