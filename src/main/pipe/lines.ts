/**
 * Cuts decoded text into the lines of the pipe, whatever chunks it arrives in. Lines are trimmed and blank
 * ones skipped. A line longer than `maxLength` characters is given up as a whole, so that a peer that never
 * ends its line can't fill the memory; `onTooLong` hears of it once a line.
 */
export function createLineReader(
  onLine: (line: string) => void,
  limits: { maxLength(): number; onTooLong(): void },
): (text: string) => void {
  let parts: string[] = [];
  let waiting = 0;
  let skipping = false;

  const take = (part: string) => {
    if (skipping) return;
    waiting += part.length;
    if (waiting > limits.maxLength()) {
      skipping = true;
      parts = [];
      limits.onTooLong();
      return;
    }
    parts.push(part);
  };

  return (text) => {
    let start = 0;
    for (let end = text.indexOf('\n'); end !== -1; end = text.indexOf('\n', start)) {
      take(text.slice(start, end));
      start = end + 1;
      const line = skipping ? '' : parts.join('').trim();
      parts = [];
      waiting = 0;
      skipping = false;
      if (line !== '') onLine(line);
    }
    if (start < text.length) take(text.slice(start));
  };
}
