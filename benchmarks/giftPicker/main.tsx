import { createRoot } from 'react-dom/client';
import type { GiftCatalogEntry } from '../../src/shared/records/bindings.ts';
import { GiftPicker } from '../../src/renderer/src/gifts/GiftPicker.tsx';
import '../../src/renderer/src/styles/app.css';
import { measureTypingResponseTimes } from '../measure/measureTypingResponseTimes.ts';

const GIFTS = 2100;
const WORDS = ['Rose', 'Galaxy', 'Heart', 'Little Dragon', 'Summer Crown', 'Ice Cream Cone'];

const gifts = Array.from({ length: GIFTS }, (_, n): GiftCatalogEntry => ({
  id: 10_000 + n,
  name: `${WORDS[n % WORDS.length]} ${n}`,
  coins: 1 + (n % 700),
  imageUrl: `https://pictures.test/${n}.webp`,
}));
Object.assign(window, {
  api: {
    getCapturedGiftCatalog: () => Promise.resolve({ gifts, capturedAt: null, learnedIds: [] }),
    onGiftCatalog: () => () => {},
    setGiftFamilies() {},
  },
});

createRoot(document.getElementById('root')!).render(<GiftPicker onPick={() => {}} onClose={() => {}} />);

/** Waits for the browser's next task. The gift picker needs several tasks to draw its list. */
const nextTask = () =>
  new Promise((done) => {
    const { port1, port2 } = new MessageChannel();
    port1.onmessage = done;
    port2.postMessage(null);
  });

Object.assign(window, {
  measureTypingResponseTimes: () =>
    measureTypingResponseTimes({
      field: document.querySelector('input')!,
      list: document.querySelector('[role=dialog] .grid')!.parentElement!.parentElement!,
      typedWords: ['heart', 'galaxy 2', '1205', 'zzz'],
      rounds: 12,
      async waitForResults() {
        for (let task = 0; task < 4; task++) await nextTask();
      },
    }),
});
