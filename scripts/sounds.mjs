import { execFileSync } from 'node:child_process';
import { mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { setPriority, tmpdir } from 'node:os';
import { dirname, join, resolve } from 'node:path';
import { deflateSync } from 'node:zlib';
import { chromium } from 'playwright-core';
import { ensureBrowser } from './browser.mjs';
import { readCommandLine } from './commandLine.mjs';
import { openSoundWorkshop } from './soundWorkshop.mjs';

const USAGE = `npm run sounds                          makes every sound of art/sounds/, in a few minutes
npm run sounds -- pack/coin cues/slot   only those whose names begin so

  --draft     writes to .cache/sounds/, not over the real files
  --contact   also draws a sheet of their spectra there
  --out DIR   another folder for both`;

const root = resolve(import.meta.dirname, '..');
const cache = join(root, '.cache/sounds');
const { values: options, positionals: wanted } = readCommandLine(USAGE, {
  draft: { type: 'boolean', default: false },
  contact: { type: 'boolean', default: false },
  out: { type: 'string', default: cache },
});
setPriority(15);

const workplace = mkdtempSync(join(tmpdir(), 'zanderloop-sounds-'));
process.on('exit', () => rmSync(workplace, { recursive: true, force: true }));

const workshop = await openSoundWorkshop(workplace);
const orders = workshop.orders.filter(
  ({ id }) => wanted.length === 0 || wanted.some((name) => id === name || id.startsWith(name)),
);
if (orders.length === 0) {
  console.error(`No sound is called ${wanted.join(' or ')}.`);
  process.exit(1);
}
const made = orders.map((order) => {
  try {
    return make(order);
  } catch (error) {
    // The encoder and the speaker are programs of their own.
    if (error.code !== 'ENOENT' || !error.syscall.startsWith('spawn')) throw error;
    console.error(`The program ${error.path} is missing: apt-get install ${error.path}`);
    process.exit(1);
  }
});
if (options.contact) await contactSheet(made);
nameTwins(made);

function make(order) {
  let mp3;
  let channels;
  let measured;
  const aim = { ...workshop.AIM };
  // An encoder loses treble and lets peaks overshoot: what comes out of it decides, not what went in.
  for (let turn = 0; turn < 4; turn++) {
    const wave = workshop.record(order, aim);
    mp3 = encode(wave);
    channels = decode(mp3, wave.channels.length);
    measured = workshop.examine(channels);
    const off = workshop.AIM.loudness - measured.loudness;
    const over = measured.peak + 1.2;
    if (Math.abs(off) < 0.5 && over <= 0) break;
    aim.loudness += off;
    if (over > 0) aim.peak -= over + 0.2;
  }
  const path = options.draft
    ? join(resolve(options.out), order.file)
    : join(root, 'src/overlays', order.file);
  mkdirSync(dirname(path), { recursive: true });
  writeFileSync(path, mp3);
  const { loudness, onPhone, peak, seconds, head, heardUntil } = measured;
  console.log(
    `${order.id.padEnd(26)} ${seconds.toFixed(2)} s  heard ${(head * 1000).toFixed(0)} ms to ${heardUntil.toFixed(2)} s` +
      `  ${loudness.toFixed(1)} LUFS (phone ${onPhone.toFixed(0)})  ${peak.toFixed(1)} dB  ${(mp3.length / 1024).toFixed(0)} KB`,
  );
  return { id: order.id, channels, measured };
}

/** Through files, not pipes: the encoder goes back to the first frame to note how much it padded at either end. */
function encode(wave) {
  const isMono = wave.channels.length === 1;
  const rate = isMono
    ? ['-m', 'm', '-b', '64', '--lowpass', '16']
    : ['-m', 'j', '-b', '96', '--lowpass', '15.5'];
  return lame([...rate, '--scale', '1.05', '--resample', '44.1', '-q', '0'], workshop.toWav(wave));
}

function decode(mp3, count) {
  return workshop.fromPcm(lame(['--decode', '--mp3input', '-t'], mp3), count);
}

function lame(how, input) {
  const [from, to] = ['in', 'out'].map((name) => join(workplace, name));
  writeFileSync(from, input);
  execFileSync('lame', ['--silent', ...how, from, to], { stdio: ['ignore', 'ignore', 'inherit'] });
  return readFileSync(to);
}

/** Sounds that nobody could tell apart are no choice. */
function nameTwins(made) {
  const pairs = made.flatMap((one, i) =>
    made
      .slice(i + 1)
      .map((other) => ({ one, other, apart: workshop.distance(one.measured, other.measured) })),
  );
  const nearest = pairs.toSorted((a, b) => a.apart - b.apart).slice(0, 12);
  for (const { one, other, apart } of nearest)
    console.log(`${apart.toFixed(1)} dB apart: ${one.id}, ${other.id}`);
}

/** All spectrograms side by side, to be looked at. */
async function contactSheet(made) {
  const cells = made.map(({ id, channels }) => {
    const picture = png(workshop.draw(channels));
    return `<figure><img src="data:image/png;base64,${picture.toString('base64')}"><figcaption>${id}</figcaption></figure>`;
  });
  const browser = await chromium.launch({ executablePath: ensureBrowser({ display: false }) });
  const page = await browser.newPage({ viewport: { width: 1600, height: 100 } });
  await page.setContent(
    `<style>body{margin:8px;background:#222;color:#ddd;font:13px sans-serif;display:flex;flex-wrap:wrap;gap:8px}
    figure{margin:0}img{display:block}</style>${cells.join('')}`,
  );
  const path = join(resolve(options.out), 'contact.png');
  await page.screenshot({ path, fullPage: true });
  await browser.close();
  console.log(path);
}

function png({ width, height, pixels }) {
  const rows = Buffer.alloc(height * (width + 1));
  for (let y = 0; y < height; y++) rows.set(pixels.subarray(y * width, (y + 1) * width), y * (width + 1) + 1);
  const size = Buffer.alloc(13);
  size.writeUInt32BE(width, 0);
  size.writeUInt32BE(height, 4);
  size.set([8, 0, 0, 0, 0], 8);
  const part = (name, data) => {
    const body = Buffer.concat([Buffer.from(name), data]);
    const frame = Buffer.alloc(8);
    frame.writeUInt32BE(data.length, 0);
    frame.writeUInt32BE(checksum(body), 4);
    return Buffer.concat([frame.subarray(0, 4), body, frame.subarray(4)]);
  };
  const signature = Buffer.from([0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a]);
  return Buffer.concat([
    signature,
    part('IHDR', size),
    part('IDAT', deflateSync(rows)),
    part('IEND', Buffer.alloc(0)),
  ]);
}

function checksum(bytes) {
  let sum = ~0;
  for (const byte of bytes) {
    sum ^= byte;
    for (let i = 0; i < 8; i++) sum = sum & 1 ? (sum >>> 1) ^ 0xedb88320 : sum >>> 1;
  }
  return ~sum >>> 0;
}
