/** "1.20.3" becomes [1, 20, 3]. */
const parseVersion = (version: string) => version.split('.').map((part) => Number.parseInt(part, 10) || 0);

export function isHigherVersion(offeredVersion: string, runningVersion: string): boolean {
  const [offeredNumbers, runningNumbers] = [parseVersion(offeredVersion), parseVersion(runningVersion)];
  for (let index = 0; index < Math.max(offeredNumbers.length, runningNumbers.length); index++) {
    const difference = (offeredNumbers[index] ?? 0) - (runningNumbers[index] ?? 0);
    if (difference !== 0) return difference > 0;
  }
  return false;
}
