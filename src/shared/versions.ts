const numbersOf = (version: string) => version.split('.').map((part) => Number.parseInt(part, 10) || 0);

export function isHigherVersion(offered: string, running: string): boolean {
  const [left, right] = [numbersOf(offered), numbersOf(running)];
  for (let index = 0; index < Math.max(left.length, right.length); index++) {
    const difference = (left[index] ?? 0) - (right[index] ?? 0);
    if (difference !== 0) return difference > 0;
  }
  return false;
}
