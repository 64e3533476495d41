/** A simulated viewer. */
export interface Viewer {
  /** The id of the TikTok account, a long number. */
  id: string;
  /** The unique TikTok name, without "@". */
  handle: string;
  nickname: string;
  language: string;
  /** The key of the profile picture in `pictures.json`. */
  animal: string;
}

const VIEWER_ROWS: [handle: string, nickname: string, language: string, animal: string][] = [
  ['mia.plays', 'Mia 🌙', 'en', 'cat-face'],
  ['leonthefox', 'Leon', 'de', 'fox'],
  ['sofia_k', 'Sofía K', 'es', 'panda'],
  ['tom.b0t', 'Tom Bot', 'en', 'koala'],
  ['yuki_mochi', 'ゆき', 'ja', 'tiger-face'],
  ['ana.luz', 'Ana Luz', 'pt', 'frog'],
  ['kaito.zz', 'Kaito', 'ja', 'monkey-face'],
  ['noor_h', 'نور', 'ar', 'bear'],
  ['emre.can', 'Emre Can', 'tr', 'rabbit-face'],
  ['lilou.fr', 'Lilou', 'fr', 'hamster'],
  ['pixel_pat', 'Pixel Pat', 'en', 'mouse-face'],
  ['mateo88', 'Mateo', 'es', 'wolf'],
  ['hannah.hey', 'Hannah', 'de', 'pig-face'],
  ['big_ollie', 'Big Ollie', 'en', 'cow-face'],
  ['zoe.loops', 'Zoé', 'fr', 'chicken'],
  ['giulia_v', 'Giulia V', 'it', 'penguin'],
  ['oleks.ua', 'Олекса', 'uk', 'owl'],
  ['minji.live', '민지', 'ko', 'octopus'],
  ['rui.pt', 'Rui', 'pt', 'hedgehog'],
  ['chloe_x0', 'Chloe ✨', 'en', 'otter'],
  ['arjun.m', 'Arjun', 'en', 'sloth'],
  ['wei.wei', '薇薇', 'zh', 'raccoon'],
  ['nina.noodle', 'Nina Noodle', 'en', 'duck'],
  ['marek_pl', 'Marek', 'pl', 'turtle'],
  ['santi.gg', 'Santi GG', 'es', 'dolphin'],
  ['ella.bee', 'Ella Bee', 'en', 't-rex'],
  ['ibra_07', 'Ibra', 'fr', 'seal'],
  ['queen.dee', 'Queen Dee 👑', 'en', 'beaver'],
  ['jonas.x', 'Jonas', 'de', 'polar-bear'],
  ['luca_rossi_', 'Luca', 'it', 'cat-face'],
];

/** The regular viewers, who chat and send gifts. */
export const VIEWERS: readonly Viewer[] = VIEWER_ROWS.map(([handle, nickname, language, animal], index) => ({
  id: String(6_800_000_000_000_000_000n + BigInt(index) * 7_919_003n),
  handle,
  nickname,
  language,
  animal,
}));

const ADJECTIVES = [
  'sunny',
  'tiny',
  'lucky',
  'sleepy',
  'neon',
  'cosmic',
  'salty',
  'happy',
  'lazy',
  'turbo',
  'velvet',
  'spicy',
];
const ANIMALS = [
  'fox',
  'panda',
  'koala',
  'frog',
  'hamster',
  'wolf',
  'penguin',
  'owl',
  'octopus',
  'otter',
  'sloth',
];

const capitalize = (word: string) => word.charAt(0).toUpperCase() + word.slice(1);

/** Viewers who only follow. A stream has many more followers than regular viewers. */
export const ONE_TIME_VIEWERS: readonly Viewer[] = ADJECTIVES.flatMap((word, row) =>
  ANIMALS.map((animal, column) => ({
    id: String(7_100_000_000_000_000_000n + BigInt(row * ANIMALS.length + column) * 7_919_003n),
    handle: `${word}.${animal}`,
    nickname: `${capitalize(word)} ${capitalize(animal)}`,
    language: 'en',
    animal,
  })),
);

const viewersByHandle = new Map([...VIEWERS, ...ONE_TIME_VIEWERS].map((viewer) => [viewer.handle, viewer]));

export const findViewer = (handle: string): Viewer | undefined => viewersByHandle.get(handle);
