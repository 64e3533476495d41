// Creates the games' trailers from the frames that scripts/art.mjs has drawn. See art/games/README.md.
import { execFileSync } from 'node:child_process';
import { mkdirSync, statSync, writeFileSync } from 'node:fs';
import { join, relative, resolve } from 'node:path';
import { importSoundTools } from './importSoundTools.mjs';

const root = resolve(import.meta.dirname, '..');
const trailersFolder = join(root, 'src/renderer/src/assets/trailers');
const RATE = '24';
const SIZE = '800:480';
/**
 * The video and the drawn frames must name the same color space. Otherwise the video's colors are lighter or
 * darker.
 */
const COLOR_OPTIONS = '-colorspace bt709 -color_primaries bt709 -color_trc bt709';

/** Creates a video and a picture of its first frame for each game. */
export async function createTrailers(games) {
  if (games.length === 0) return;
  const framesFolder = join(root, '.cache/trailers');
  mkdirSync(trailersFolder, { recursive: true });
  const soundTools = await importSoundTools(framesFolder);
  for (const game of games) {
    const sound = join(framesFolder, `${game}.wav`);
    const film = join(trailersFolder, `${game}.mp4`);
    writeFileSync(sound, soundTools.renderTrailerSound(game));
    const scale = `-vf scale=${SIZE}:flags=lanczos`;
    // `+faststart` writes the video's index first. Then the page can show the video's length without loading
    // the rest.
    const format = `${scale}:out_color_matrix=bt709:out_range=tv,format=yuv420p ${COLOR_OPTIONS}
      -c:v libx264 -preset slow -tune animation -crf 22 -maxrate 1700k -bufsize 3400k
      -c:a aac -b:a 128k -movflags +faststart`;
    ffmpeg(['-framerate', RATE, '-i', join(framesFolder, game, '%03d.jpg'), '-i', sound], format, film);
    ffmpeg(
      ['-i', join(framesFolder, game, '000.jpg')],
      `${scale} -q:v 3`,
      join(trailersFolder, `${game}.jpg`),
    );
    console.log(`${relative(root, film)}  ${Math.round(statSync(film).size / 1024)} KB`);
  }
}

function ffmpeg(inputs, format, file) {
  const args = ['-loglevel', 'error', '-y', ...inputs, ...format.split(/\s+/), file];
  try {
    execFileSync('ffmpeg', args, { stdio: ['ignore', 'ignore', 'inherit'] });
  } catch (error) {
    if (error.code !== 'ENOENT') throw error;
    throw new Error('The program ffmpeg is missing: apt-get install ffmpeg', { cause: error });
  }
}
