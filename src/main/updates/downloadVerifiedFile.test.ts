import { createHash } from 'node:crypto';
import { once } from 'node:events';
import fs, { mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { createServer, get, type RequestListener, type Server } from 'node:http';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { downloadVerifiedFile, verifyFileSha512 } from './downloadVerifiedFile.ts';

let folder = '';
let server: Server;
let handleRequest: RequestListener;
beforeEach(async () => {
  folder = mkdtempSync(join(tmpdir(), 'zl-download-'));
  server = createServer((request, response) => handleRequest(request, response)).listen(0, '127.0.0.1');
  await once(server, 'listening');
});
afterEach(() => {
  server.close();
  server.closeAllConnections();
  rmSync(folder, { recursive: true, force: true });
});

const program = Buffer.alloc(300_000, 'program');
const expectedSha512 = createHash('sha512').update(program).digest('base64');

/** Sends HTTPS requests over HTTP, because the test server has no certificate. */
const withoutTls = ((url: URL, ...rest: [object, never]) =>
  get(url.href.replace('https:', 'http:'), ...rest)) as never;

const download = (onProgress = (_received: number, _length: number) => {}) =>
  downloadVerifiedFile(
    `https://127.0.0.1:${(server.address() as AddressInfo).port}/setup.exe`,
    join(folder, 'setup.exe'),
    { expectedSha512, timeoutMs: 300, onProgress, get: withoutTls },
  );

test('the progress is reported, and an existing file is replaced only by a complete one', async () => {
  const file = join(folder, 'setup.exe');
  writeFileSync(file, 'of another launcher');
  let lastProgress: number[] = [];
  handleRequest = (_request, response) =>
    void response.writeHead(200, { 'content-length': 300_000 }).end(program);
  const result = await download((...progress) => {
    expect(readFileSync(file, 'utf8')).toBe('of another launcher');
    lastProgress = progress;
  });
  expect([result, lastProgress]).toEqual([{ bytes: 300_000, sha512: expectedSha512 }, [300_000, 300_000]]);
  expect(readdirSync(folder)).toEqual(['setup.exe']);
  const open = vi.spyOn(fs, 'open').mockImplementationOnce((...args: unknown[]) => {
    (args.at(-1) as fs.NoParamCallback)(
      Object.assign(new Error('A virus scanner holds it'), { code: 'EBUSY' }),
    );
  });
  expect(await verifyFileSha512(file, expectedSha512)).toBe(true);
  expect(open).toHaveBeenCalledTimes(2);
  open.mockRestore();
  expect(await verifyFileSha512(join(folder, 'none.exe'), expectedSha512)).toBe(false);
});

test.each<[string, RequestListener, object]>([
  [
    'closes the connection during the download',
    (_request, response) => {
      response.writeHead(200, { 'content-length': 300_000 });
      response.write(program.subarray(0, 100_000), () => response.destroy());
    },
    { failure: 'cut-off', message: expect.stringContaining('broke off') },
  ],
  [
    'stops sending',
    (_request, response) => void response.writeHead(200).write('pro'),
    { failure: 'cut-off', message: 'download timed out' },
  ],
  ['never responds', () => {}, { failure: 'unreachable', message: 'download timed out' }],
  [
    'closes the connection at once',
    (request) => request.socket.destroy(),
    { failure: 'unreachable', message: expect.stringContaining('no connection') },
  ],
])('if the server %s, the incomplete file is removed', async (_name, serverBehaviour, error) => {
  handleRequest = serverBehaviour;
  await expect(download()).rejects.toMatchObject(error);
  expect(readdirSync(folder)).toEqual([]);
});
