import type { Person } from './people.ts';

type Look = Pick<Person, 'cosmetics'> & { streak: number };

const member = (name: string, rank: string, { streak, cosmetics }: Look, isCreator = false): Person => ({
  id: `member-${name}`,
  name,
  admin: false,
  streamer: { rank, streak },
  ...(isCreator && { badges: ['creator'] }),
  ...(cosmetics && { cosmetics }),
});

/** One of the team, who also answers tickets. */
export const TEAM_MEMBER: Person = {
  id: 'member-nora',
  name: 'Nora',
  admin: true,
  badges: ['admin'],
  cosmetics: { frame: 'frame:puddle' },
};

/** Streamers who live in the community and are always there. Some have published games, or race in the league. */
export const MEMBERS: readonly Person[] = [
  TEAM_MEMBER,
  member(
    'mira_plays',
    'legend',
    { streak: 41, cosmetics: { name: 'name:gold', title: 'title:unstoppable', frame: 'frame:legend' } },
    true,
  ),
  member(
    'benny.live',
    'veteran',
    { streak: 18, cosmetics: { name: 'name:ember', frame: 'frame:flame' } },
    true,
  ),
  member('sofia.streams', 'pro', { streak: 9, cosmetics: { name: 'name:rose', title: 'title:hype' } }, true),
  member('aylin.k', 'rising', { streak: 4, cosmetics: { name: 'name:mint' } }, true),
  member('tomasz_tv', 'pro', { streak: 0, cosmetics: { name: 'name:sky', title: 'title:night-owl' } }, true),
  member('kofi.plays', 'regular', { streak: 2, cosmetics: { frame: 'frame:ice' } }, true),
  member('emma_ontour', 'rookie', { streak: 0 }),
  member('hugo.enlive', 'regular', { streak: 3, cosmetics: { name: 'name:violet', title: 'title:chill' } }),
];

export const memberNamed = (name: string): Person => {
  const found = MEMBERS.find((known) => known.name === name);
  if (!found) throw new Error(`Nobody in the community is called ${name}`);
  return found;
};
