interface TypingTest {
  field: HTMLInputElement;
  /** The list that the typed text filters. */
  list: Element;
  typedWords: readonly string[];
  rounds: number;
  /** Resolves when the list shows the results. */
  waitForResults: () => Promise<unknown>;
}

const setValue = Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, 'value')!.set!;

/**
 * Forces the layout, so that it is part of the measured time. Drawing isn't: it costs the same with and
 * without the page's code.
 */
const forceLayout = () => document.body.getBoundingClientRect().height;

const waitForFrame = () => new Promise((done) => requestAnimationFrame(() => setTimeout(done)));

/**
 * Types each word into the field letter by letter, and deletes it again. Returns the time for each key press,
 * in ms (`keyPressTimes`). The baseline is the time in which the browser shows the same list as finished HTML
 * (`baselineTimes`). The best times of several rounds count: other programs can only make them slower.
 */
export async function measureTypingResponseTimes({
  field,
  list,
  typedWords,
  rounds,
  waitForResults,
}: TypingTest) {
  const texts = typedWords.flatMap((word) => {
    const prefixes = Array.from(word, (_, index) => word.slice(0, index + 1));
    return [...prefixes, ...prefixes.toReversed().slice(1), ''];
  });
  const baselineList = list.cloneNode() as Element;
  const keyPressTimes = texts.map(() => Infinity);
  const baselineTimes = texts.map(() => Infinity);
  const resultHtml: string[] = [];
  for (let round = 0; round < rounds; round++) {
    for (const [index, text] of texts.entries()) {
      const startedAt = performance.now();
      setValue.call(field, text);
      field.dispatchEvent(new Event('input', { bubbles: true }));
      await waitForResults();
      forceLayout();
      keyPressTimes[index] = Math.min(keyPressTimes[index]!, performance.now() - startedAt);
      resultHtml[index] = list.innerHTML;
      await waitForFrame();
    }
  }
  list.replaceWith(baselineList);
  for (let round = 0; round < rounds; round++) {
    for (const [index, rows] of resultHtml.entries()) {
      const startedAt = performance.now();
      baselineList.innerHTML = rows;
      forceLayout();
      baselineTimes[index] = Math.min(baselineTimes[index]!, performance.now() - startedAt);
      await waitForFrame();
    }
  }
  return { keyPressTimes, baselineTimes };
}
