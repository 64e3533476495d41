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
let answer: RequestListener;
beforeEach(async () => {
  folder = mkdtempSync(join(tmpdir(), 'zl-download-'));
  server = createServer((request, response) => answer(request, response)).listen(0, '127.0.0.1');
  await once(server, 'listening');
});
afterEach(() => {
  server.close();
  server.closeAllConnections();
  rmSync(folder, { recursive: true, force: true });
});

const program = Buffer.alloc(300_000, 'program');
const expected = createHash('sha512').update(program).digest('base64');

/** As over HTTPS, without the certificate. */
const withoutTls = ((url: URL, ...rest: [object, never]) =>
  get(url.href.replace('https:', 'http:'), ...rest)) as never;

const download = (onProgress = (_received: number, _length: number) => {}) =>
  downloadVerifiedFile(
    `https://127.0.0.1:${(server.address() as AddressInfo).port}/setup.exe`,
    join(folder, 'setup.exe'),
    { expected, timeoutMs: 300, onProgress, get: withoutTls },
  );

test('tells how far it is, and takes the place of what was there only when it is whole', async () => {
  const file = join(folder, 'setup.exe');
  writeFileSync(file, 'of another launcher');
  let heard: number[] = [];
  answer = (_request, response) => void response.writeHead(200, { 'content-length': 300_000 }).end(program);
  const outcome = await download((...progress) => {
    expect(readFileSync(file, 'utf8')).toBe('of another launcher');
    heard = progress;
  });
  expect([outcome, heard]).toEqual([{ bytes: 300_000, sha512: expected }, [300_000, 300_000]]);
  expect(readdirSync(folder)).toEqual(['setup.exe']);
  const open = vi.spyOn(fs, 'open').mockImplementationOnce((...args: unknown[]) => {
    (args.at(-1) as fs.NoParamCallback)(
      Object.assign(new Error('A virus scanner holds it'), { code: 'EBUSY' }),
    );
  });
  expect(await verifyFileSha512(file, expected)).toBe(true);
  expect(open).toHaveBeenCalledTimes(2);
  open.mockRestore();
  expect(await verifyFileSha512(join(folder, 'none.exe'), expected)).toBe(false);
});

test.each<[string, RequestListener, object]>([
  [
    'breaks off',
    (_request, response) => {
      response.writeHead(200, { 'content-length': 300_000 });
      response.write(program.subarray(0, 100_000), () => response.destroy());
    },
    { failure: 'cut-off', message: expect.stringContaining('broke off') },
  ],
  [
    'falls silent on the way',
    (_request, response) => void response.writeHead(200).write('pro'),
    { failure: 'cut-off', message: 'download timed out' },
  ],
  ['never answers', () => {}, { failure: 'unreachable', message: 'download timed out' }],
  [
    'hangs up',
    (request) => request.socket.destroy(),
    { failure: 'unreachable', message: expect.stringContaining('no connection') },
  ],
])('when the other side %s, nothing stays', async (_name, behaviour, error) => {
  answer = behaviour;
  await expect(download()).rejects.toMatchObject(error);
  expect(readdirSync(folder)).toEqual([]);
});
