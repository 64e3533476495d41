// Measures how long the scripts need to draw a frame of a fully furnished room. The baseline is drawing the
// same 3D models with three.js alone.
import { measureInBuiltPage } from './measure/measureInBuiltPage.ts';
import { measureFrameTime } from './measure/measureThreadTime.ts';

const ROUNDS = 12;
const FRAMES = 500;
const MAX_RATIO = 1.5;

type RoomPage = Record<'drawRoom' | 'drawBaseline', (frames: number) => void>;

const { room, baseline } = await measureInBuiltPage('benchmarks/room', async (page) => {
  await page.waitForFunction(() => 'drawBaseline' in window);
  const times = { room: [] as number[], baseline: [] as number[] };
  for (let round = 0; round < ROUNDS; round++) {
    times.room.push(
      await measureFrameTime(page, (frames) => (window as unknown as RoomPage).drawRoom(frames), FRAMES),
    );
    times.baseline.push(
      await measureFrameTime(page, (frames) => (window as unknown as RoomPage).drawBaseline(frames), FRAMES),
    );
  }
  return times;
});
// The best times count: other programs can only make them slower.
const [roomMs, baselineMs] = [Math.min(...room), Math.min(...baseline)];
console.log(
  `room: for a fully furnished room, the scripts need ${roomMs.toFixed(3)} ms for each frame. Baseline, only drawing the models: ${baselineMs.toFixed(3)} ms. Ratio: ${(roomMs / baselineMs).toFixed(2)} (limit: ${MAX_RATIO})`,
);
if (roomMs > baselineMs * MAX_RATIO) process.exitCode = 1;
