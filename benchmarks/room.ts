import { inBuiltPage } from './measure/builtPage.ts';
import { frameCost } from './measure/frameCost.ts';

const ROUNDS = 12;
const FRAMES = 500;
const MOST = 1.5;

type RoomPage = Record<'drawRoom' | 'drawBare', (frames: number) => void>;

const { room, bare } = await inBuiltPage('benchmarks/room', async (page) => {
  await page.waitForFunction(() => 'drawBare' in window);
  const times = { room: [] as number[], bare: [] as number[] };
  for (let round = 0; round < ROUNDS; round++) {
    times.room.push(
      await frameCost(page, (frames) => (window as unknown as RoomPage).drawRoom(frames), FRAMES),
    );
    times.bare.push(
      await frameCost(page, (frames) => (window as unknown as RoomPage).drawBare(frames), FRAMES),
    );
  }
  return times;
});
// The machine does other things as well.
const [ours, plain] = [Math.min(...room), Math.min(...bare)];
console.log(
  `room: a frame with all eight places filled takes ${ours.toFixed(3)} ms of script, a bare render of its models ${plain.toFixed(3)} ms: ${(ours / plain).toFixed(2)} times`,
);
if (ours > plain * MOST) process.exitCode = 1;
