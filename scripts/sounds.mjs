import { execFileSync } from 'node:child_process';
import { mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { setPriority, tmpdir } from 'node:os';
import { dirname, join, resolve } from 'node:path';
import { deflateSync } from 'node:zlib';
import { chromium } from 'playwright-core';
import { ensureBrowser } from './browser.mjs';
import { readCommandLine } from './readCommandLine.mjs';
import { importSoundTools } from './importSoundTools.mjs';

const USAGE = `npm run sounds                          creates all sounds of art/sounds/, which takes a few minutes
npm run sounds -- pack/coin cues/slot   creates only the sounds whose names begin like this

  --draft     saves the sounds in .cache/sounds/ and keeps the real files
  --contact   also saves an image with their spectrograms there
  --out DIR   saves both in another folder`;

const root = resolve(import.meta.dirname, '..');
const cache = join(root, '.cache/sounds');
const { values: options, positionals: requestedNames } = readCommandLine(USAGE, {
  draft: { type: 'boolean', default: false },
  contact: { type: 'boolean', default: false },
  out: { type: 'string', default: cache },
});
setPriority(15);

const tempFolder = mkdtempSync(join(tmpdir(), 'zanderloop-sounds-'));
process.on('exit', () => rmSync(tempFolder, { recursive: true, force: true }));

const soundTools = await importSoundTools(tempFolder);
const sounds = soundTools.soundJobs.filter(
  ({ id }) =>
    requestedNames.length === 0 || requestedNames.some((name) => id === name || id.startsWith(name)),
);
if (sounds.length === 0) {
  console.error(`No sound is called ${requestedNames.join(' or ')}.`);
  process.exit(1);
}
const madeSounds = sounds.map((sound) => {
  try {
    return makeSound(sound);
  } catch (error) {
    // The encoder and the speech program must be installed separately.
    if (error.code !== 'ENOENT' || !error.syscall.startsWith('spawn')) throw error;
    console.error(`The program ${error.path} is missing: apt-get install ${error.path}`);
    process.exit(1);
  }
});
if (options.contact) await createContactSheet(madeSounds);
listSimilarSounds(madeSounds);

function makeSound(sound) {
  let mp3;
  let channels;
  let measured;
  const target = { ...soundTools.LOUDNESS_TARGET };
  // The encoder changes the loudness and the peaks. So measure the encoded sound, and repeat with corrected
  // values until it is right.
  for (let attempt = 0; attempt < 4; attempt++) {
    const wave = soundTools.renderSound(sound, target);
    mp3 = encode(wave);
    channels = decode(mp3, wave.channels.length);
    measured = soundTools.measureSound(channels);
    const loudnessError = soundTools.LOUDNESS_TARGET.loudness - measured.loudness;
    const peakExcess = measured.peak + 1.2;
    if (Math.abs(loudnessError) < 0.5 && peakExcess <= 0) break;
    target.loudness += loudnessError;
    if (peakExcess > 0) target.peak -= peakExcess + 0.2;
  }
  const path = options.draft
    ? join(resolve(options.out), sound.file)
    : join(root, 'src/overlays', sound.file);
  mkdirSync(dirname(path), { recursive: true });
  writeFileSync(path, mp3);
  const { loudness, loudnessChangeOnPhoneSpeaker, peak, seconds, leadingSilence, audibleUntil } = measured;
  console.log(
    `${sound.id.padEnd(26)} ${seconds.toFixed(2)} s  heard ${(leadingSilence * 1000).toFixed(0)} ms to ${audibleUntil.toFixed(2)} s` +
      `  ${loudness.toFixed(1)} LUFS (phone ${loudnessChangeOnPhoneSpeaker.toFixed(0)})  ${peak.toFixed(1)} dB  ${(mp3.length / 1024).toFixed(0)} KB`,
  );
  return { id: sound.id, channels, measured };
}

/**
 * Runs the encoder `lame` with files instead of pipes: at the end, it goes back to the start of the file and
 * notes how much silence it has added.
 */
function encode(wave) {
  const isMono = wave.channels.length === 1;
  const rate = isMono
    ? ['-m', 'm', '-b', '64', '--lowpass', '16']
    : ['-m', 'j', '-b', '96', '--lowpass', '15.5'];
  return lame([...rate, '--scale', '1.05', '--resample', '44.1', '-q', '0'], soundTools.encodeWav(wave));
}

function decode(mp3, count) {
  return soundTools.decodePcm(lame(['--decode', '--mp3input', '-t'], mp3), count);
}

function lame(how, input) {
  const [from, to] = ['in', 'out'].map((name) => join(tempFolder, name));
  writeFileSync(from, input);
  execFileSync('lame', ['--silent', ...how, from, to], { stdio: ['ignore', 'ignore', 'inherit'] });
  return readFileSync(to);
}

/** Lists the pairs of sounds that are most similar. A streamer should be able to tell them apart. */
function listSimilarSounds(made) {
  const pairs = made.flatMap((sound, i) =>
    made.slice(i + 1).map((otherSound) => ({
      sound,
      otherSound,
      distance: soundTools.getDifference(sound.measured, otherSound.measured),
    })),
  );
  const nearest = pairs.toSorted((a, b) => a.distance - b.distance).slice(0, 12);
  for (const { sound, otherSound, distance } of nearest)
    console.log(`${distance.toFixed(1)} dB difference: ${sound.id}, ${otherSound.id}`);
}

/** Saves an image that shows the spectrograms of all sounds side by side. */
async function createContactSheet(made) {
  const cells = made.map(({ id, channels }) => {
    const picture = encodePng(soundTools.drawSpectrogram(channels));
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

function encodePng({ width, height, pixels }) {
  const rows = Buffer.alloc(height * (width + 1));
  for (let y = 0; y < height; y++) rows.set(pixels.subarray(y * width, (y + 1) * width), y * (width + 1) + 1);
  const size = Buffer.alloc(13);
  size.writeUInt32BE(width, 0);
  size.writeUInt32BE(height, 4);
  size.set([8, 0, 0, 0, 0], 8);
  const createChunk = (name, data) => {
    const body = Buffer.concat([Buffer.from(name), data]);
    const frame = Buffer.alloc(8);
    frame.writeUInt32BE(data.length, 0);
    frame.writeUInt32BE(checksum(body), 4);
    return Buffer.concat([frame.subarray(0, 4), body, frame.subarray(4)]);
  };
  const signature = Buffer.from([0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a]);
  return Buffer.concat([
    signature,
    createChunk('IHDR', size),
    createChunk('IDAT', deflateSync(rows)),
    createChunk('IEND', Buffer.alloc(0)),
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
