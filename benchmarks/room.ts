// Measures how long the scripts need to draw a frame of a fully furnished room. The baseline is drawing the
// same 3D models with three.js alone.
import { measureInBuiltPage } from './measure/measureInBuiltPage.ts';
import { measureFrameTime } from './measure/measureThreadTime.ts';
import { reportResult } from './measure/reportResult.ts';

const ROUNDS = 12;
const FRAMES = 500;
const MAX_RATIO = 2;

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
reportResult('room: for a fully furnished room, the scripts of each frame take', {
  value: roomMs,
  limit: MAX_RATIO * baselineMs,
  baseline: { 'only drawing the models': baselineMs },
});
