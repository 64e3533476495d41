/**
 * Shows a short list of messages that disappear by themselves. `tell` only puts an item in a
 * queue, and the next animation frame hands the queue to `show`. Repeated items are merged in both
 * places: in the queue while they wait, and in the list while the last entry is still visible.
 */
const SHOWN_MS = 4_500;
const MOST = 4;

export interface News {
  /** `times`: for what may be repeated, and is then told once with its count. */
  tell(item: Item): void;
}

interface Item {
  who: string;
  picture: string;
  text: string;
  times?: number;
}

/** Who did what, newest last. The page changes once a frame, however much happens in between. */
export function createNews(list: HTMLElement): News {
  // The newest entry, the only one whose count can still grow.
  let last: { key: string; times: number; words: HTMLElement; stay(): void } | null = null;
  let waiting: Item[] = [];

  function show({ who, picture, text, times }: Item) {
    const key = `${who}|${text}`;
    // An entry that has been removed or is fading out can't be reused. Items without `times`, such
    // as chat messages, get a new entry even if the text is the same.
    if (
      last?.key === key &&
      times !== undefined &&
      last.words.isConnected &&
      !last.words.closest('.leaving')
    ) {
      // After "Rose × 2", an item with 3 more gives "Rose × 5" and restarts the display time.
      last.times += times;
      last.words.textContent = `${text} × ${last.times}`;
      last.stay();
      return;
    }
    const item = document.createElement('li');
    const initial = document.createElement('i');
    // Takes a whole code point, so that an emoji at the start of a name isn't cut in half.
    initial.textContent = String.fromCodePoint(who.codePointAt(0) ?? 0x2665).toUpperCase();
    if (picture) {
      const image = document.createElement('img');
      // If the picture can't be loaded, the initial takes its place.
      image.addEventListener('error', () => image.replaceWith(initial));
      image.src = picture;
      item.append(image);
    } else item.append(initial);
    const words = document.createElement('div');
    const line = Object.assign(document.createElement('span'), {
      textContent: times && times > 1 ? `${text} × ${times}` : text,
    });
    words.append(Object.assign(document.createElement('b'), { textContent: who || 'Somebody' }), line);
    item.append(words);
    list.append(item);
    while (list.childElementCount > MOST) list.firstElementChild?.remove();
    let leaving: ReturnType<typeof setTimeout> | undefined;
    const stay = () => {
      clearTimeout(leaving);
      leaving = setTimeout(() => {
        item.classList.add('leaving');
        // The entry is removed when a transition ends, so the style of `.leaving` must have one.
        item.addEventListener('transitionend', () => item.remove());
      }, SHOWN_MS);
    };
    stay();
    last = { key, times: times ?? 1, words: line, stay };
  }

  return {
    tell(item) {
      // Only the first item of an empty queue requests a frame. Later ones join it.
      if (waiting.length === 0) {
        requestAnimationFrame(() => {
          const items = waiting;
          waiting = [];
          items.forEach(show);
        });
      }
      const before = waiting.at(-1);
      // Counts of 2 and 3 become one item with 5. Otherwise `slice(1 - MOST)` keeps the last three
      // items, and with the new one at most four wait.
      if (before?.times !== undefined && item.times !== undefined && isSame(before, item)) {
        waiting[waiting.length - 1] = { ...item, times: before.times + item.times };
      } else waiting = [...waiting.slice(1 - MOST), item];
    },
  };
}

const isSame = (a: Item, b: Item) => a.who === b.who && a.text === b.text;
