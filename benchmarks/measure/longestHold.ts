/** For how long a gift would have had to wait while this went on. */
export async function longestHold(run: () => Promise<unknown>): Promise<number> {
  let isOver = false;
  let longest = 0;
  let last = performance.now();
  const watch = () => {
    const now = performance.now();
    longest = Math.max(longest, now - last);
    last = now;
    if (!isOver) setImmediate(watch);
  };
  setImmediate(watch);
  await run();
  await new Promise(setImmediate);
  isOver = true;
  return longest;
}
