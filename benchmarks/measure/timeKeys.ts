interface Typing {
  field: HTMLInputElement;
  /** What the typed text chooses from. */
  list: Element;
  words: readonly string[];
  rounds: number;
  /** Ends once the list shows what was typed. */
  settle: () => Promise<unknown>;
}

const setValue = Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, 'value')!.set!;

/** Until everything stands in its place; painting it comes on top, here and there. */
const layOut = () => document.body.getBoundingClientRect().height;

const painted = () => new Promise((done) => requestAnimationFrame(() => setTimeout(done)));

/**
 * Milliseconds of each keystroke, and of the bare browser taking the same list as ready-made markup. The best of
 * several rounds: the machine does other things as well. Every word is typed and deleted again, letter by letter.
 */
export async function timeKeys({ field, list, words, rounds, settle }: Typing) {
  const texts = words.flatMap((word) => {
    const beginnings = Array.from(word, (_, index) => word.slice(0, index + 1));
    return [...beginnings, ...beginnings.toReversed().slice(1), ''];
  });
  const bare = list.cloneNode() as Element;
  const ours = texts.map(() => Infinity);
  const plain = texts.map(() => Infinity);
  const markup: string[] = [];
  for (let round = 0; round < rounds; round++) {
    for (const [index, text] of texts.entries()) {
      const began = performance.now();
      setValue.call(field, text);
      field.dispatchEvent(new Event('input', { bubbles: true }));
      await settle();
      layOut();
      ours[index] = Math.min(ours[index]!, performance.now() - began);
      markup[index] = list.innerHTML;
      await painted();
    }
  }
  list.replaceWith(bare);
  for (let round = 0; round < rounds; round++) {
    for (const [index, rows] of markup.entries()) {
      const began = performance.now();
      bare.innerHTML = rows;
      layOut();
      plain[index] = Math.min(plain[index]!, performance.now() - began);
      await painted();
    }
  }
  return { ours, plain };
}
