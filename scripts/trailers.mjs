// Makes films of the frames that scripts/art.mjs has drawn: see art/games/README.md.
import { execFileSync } from 'node:child_process';
import { mkdirSync, statSync, writeFileSync } from 'node:fs';
import { join, relative, resolve } from 'node:path';
import { openSoundWorkshop } from './soundWorkshop.mjs';

const root = resolve(import.meta.dirname, '..');
const films = join(root, 'src/renderer/src/assets/trailers');
const RATE = '24';
const SIZE = '800:480';
/** A frame is as bright in the film as in the picture only if both name the same colours. */
const COLOURS = '-colorspace bt709 -color_primaries bt709 -color_trc bt709';

/** The film and its first frame, for each game. */
export async function cutTrailers(games) {
  if (games.length === 0) return;
  const frames = join(root, '.cache/trailers');
  mkdirSync(films, { recursive: true });
  const workshop = await openSoundWorkshop(frames);
  for (const game of games) {
    const sound = join(frames, `${game}.wav`);
    const film = join(films, `${game}.mp4`);
    writeFileSync(sound, workshop.soundOfTrailer(game));
    const scale = `-vf scale=${SIZE}:flags=lanczos`;
    // What tells how to play it comes first: the page asks for no more until the film is played.
    const format = `${scale}:out_color_matrix=bt709:out_range=tv,format=yuv420p ${COLOURS}
      -c:v libx264 -preset slow -tune animation -crf 22 -maxrate 1700k -bufsize 3400k
      -c:a aac -b:a 128k -movflags +faststart`;
    ffmpeg(['-framerate', RATE, '-i', join(frames, game, '%03d.jpg'), '-i', sound], format, film);
    ffmpeg(['-i', join(frames, game, '000.jpg')], `${scale} -q:v 3`, join(films, `${game}.jpg`));
    console.log(`${relative(root, film)}  ${Math.round(statSync(film).size / 1024)} KB`);
  }
}

function ffmpeg(inputs, format, file) {
  const order = ['-loglevel', 'error', '-y', ...inputs, ...format.split(/\s+/), file];
  try {
    execFileSync('ffmpeg', order, { stdio: ['ignore', 'ignore', 'inherit'] });
  } catch (error) {
    if (error.code !== 'ENOENT') throw error;
    throw new Error('The program ffmpeg is missing: apt-get install ffmpeg', { cause: error });
  }
}
