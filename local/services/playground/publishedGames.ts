import type { CommunityGameEntry } from '../../../src/shared/records/playground.ts';
import type { JsonFileStore } from '../store.ts';

const DAY_MS = 86_400_000;

/** The games in the listing: title, description, author, likes, plays, and age in days. */
const EXAMPLE_GAMES: [
  title: string,
  blurb: string,
  author: string,
  likes: number,
  plays: number,
  age: number,
][] = [
  ['Lava Landlord', 'Chat raises the rent, and the floor is lava.', 'mira_plays', 1840, 12_450, 64],
  ['Toast Tower', 'Stack toast. A gift butters the stairs.', 'benny.live', 1210, 9_320, 51],
  [
    'Penguin Parking',
    'Forty penguins, one car park, and your viewers direct the traffic.',
    'sofia.streams',
    940,
    7_810,
    88,
  ],
  ['Donut Disturb', 'Roll the doughnut home while chat builds walls.', 'leo_lol', 815, 5_990, 34],
  ['The Last Umbrella', 'It rains whatever your viewers send.', 'aylin.k', 702, 4_400, 23],
  [
    'Marble Mayhem',
    'One marble, nine ramps, and gravity goes to the highest gift.',
    'tomasz_tv',
    655,
    4_120,
    77,
  ],
  ['Grandma’s Rocket', 'She only wanted to fetch the washing.', 'lucia.vega', 590, 3_870, 42],
  [
    'Chicken Crossing Committee',
    'Every like is a vote on whether the chicken may cross.',
    'jonas_spielt',
    433,
    2_960,
    19,
  ],
  ['Balloon Bureaucracy', 'Fill in the form before the balloon gets away.', 'yuki.games', 390, 2_210, 58],
  ['Cactus Catwalk', 'Do not hug the models.', 'nadia.live', 344, 2_020, 29],
  ['Elevator Pitch', 'Sell your idea before chat cuts the rope.', 'mira_plays', 301, 1_750, 12],
  ['Bath Time for Bulls', 'Soap, a bull, and far too much enthusiasm.', 'pedro.joga', 266, 1_480, 37],
  ['Moon Plumber', 'The moon leaks. You have tape.', 'emma_ontour', 214, 1_260, 15],
  ['Sock Archipelago', 'Hop from sock to sock and find the other one.', 'benny.live', 180, 990, 46],
  ['Very Small Dragon', 'He breathes a little warm air and is proud of it.', 'aylin.k', 152, 870, 8],
  ['Traffic Cone Opera', 'The cones sing higher the more your viewers send.', 'kofi.plays', 121, 640, 25],
  ['Snail Grand Prix', 'Three laps. Bring a chair.', 'sofia.streams', 96, 510, 71],
  ['Haunted Trampoline', 'It throws you up and something else comes down.', 'leo_lol', 74, 388, 11],
  ['Fridge Light Detective', 'Does it really go out?', 'tomasz_tv', 51, 240, 5],
  ['Pancake Sumo', 'Flat, round, and not willing to leave the ring.', 'lucia.vega', 33, 165, 66],
  ['Ladder to Nowhere', 'Each follower adds a rung.', 'yuki.games', 18, 92, 9],
  ['Piano Delivery', 'Seventh floor, no lift.', 'jonas_spielt', 9, 41, 4],
  ['My First Volcano', 'It was supposed to be a garden.', 'nadia.live', 2, 12, 3],
  ['Clouds for Sale', 'Nobody has bought one yet.', 'emma_ontour', 0, 0, 2],
  ['Button, Do Not Press', 'Chat may press it.', 'pedro.joga', 0, 0, 1],
  ['Untidy Asteroids', 'Somebody should sort them by colour.', 'kofi.plays', 0, 0, 0],
];

const getExampleId = (index: number) => `g-${String(index + 1).padStart(10, 'practice00')}`;

type ThumbnailSeed = number;

export interface PublishedGame extends Omit<CommunityGameEntry, 'thumb'> {
  /** The seed from which the game's thumbnail is drawn. */
  seed: ThumbnailSeed;
}

export type PublishedGames = ReturnType<typeof createPublishedGames>;

/** The Playground games that streamers have published. */
export function createPublishedGames(store: JsonFileStore, now: () => number) {
  const games = store.getMap<PublishedGame>('published-games');
  if (games.size === 0) {
    for (const [index, [title, blurb, author, likes, plays, ageDays]] of EXAMPLE_GAMES.entries()) {
      games.set(getExampleId(index), {
        id: getExampleId(index),
        title,
        blurb,
        author,
        likes,
        plays,
        publishedAt: new Date(now() - ageDays * DAY_MS).toISOString(),
        ...(index === 17 && {
          remixOf: { id: getExampleId(5), title: 'Marble Mayhem', author: 'tomasz_tv' },
        }),
        seed: index + 5,
      });
    }
    store.save();
  }
  return {
    list: () => [...games.values()],
    get: (id: string) => games.get(id),
    /** Removes a game for good. Returns whether it was published. */
    takeDown(id: string): boolean {
      const wasPublished = games.delete(id);
      store.save();
      return wasPublished;
    },
  };
}
