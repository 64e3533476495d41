/*
 * Defines the fixed cast of simulated people and looks them up by name. `createMember` derives the
 * shared fields of the streamers, while the team member is written out by hand as the only admin.
 * The order of the list matters: the moderation code takes the entries at 1 to 3 as the reporters
 * of its example.
 */
import type { Person } from './peopleDirectory.ts';

type Appearance = Pick<Person, 'cosmetics'> & { streak: number };

/**
 * The id is built from the name, so “mira_plays” becomes “member-mira_plays”, and a changed name
 * means a different id. Badges and cosmetics that don't apply are left out rather than set to
 * undefined.
 */
const createMember = (
  name: string,
  rank: string,
  { streak, cosmetics }: Appearance,
  isCreator = false,
): Person => ({
  id: `member-${name}`,
  name,
  admin: false,
  streamer: { rank, streak },
  ...(isCreator && { badges: ['creator'] }),
  ...(cosmetics && { cosmetics }),
});

/** A simulated member of the Zanderloop team, who also replies to tickets. */
export const TEAM_MEMBER: Person = {
  id: 'member-nora',
  name: 'Nora',
  admin: true,
  badges: ['admin'],
  cosmetics: { frame: 'frame:puddle' },
};

/**
 * Simulated streamers who are always in the community. Some also have published games or take part in the
 * league.
 */
export const SIMULATED_MEMBERS: readonly Person[] = [
  TEAM_MEMBER,
  createMember(
    'mira_plays',
    'legend',
    { streak: 41, cosmetics: { name: 'name:gold', title: 'title:unstoppable', frame: 'frame:legend' } },
    true,
  ),
  createMember(
    'benny.live',
    'veteran',
    { streak: 18, cosmetics: { name: 'name:ember', frame: 'frame:flame' } },
    true,
  ),
  createMember(
    'sofia.streams',
    'pro',
    { streak: 9, cosmetics: { name: 'name:rose', title: 'title:hype' } },
    true,
  ),
  createMember('aylin.k', 'rising', { streak: 4, cosmetics: { name: 'name:mint' } }, true),
  createMember(
    'tomasz_tv',
    'pro',
    { streak: 0, cosmetics: { name: 'name:sky', title: 'title:night-owl' } },
    true,
  ),
  createMember('kofi.plays', 'regular', { streak: 2, cosmetics: { frame: 'frame:ice' } }, true),
  createMember('emma_ontour', 'rookie', { streak: 0 }),
  createMember('hugo.enlive', 'regular', {
    streak: 3,
    cosmetics: { name: 'name:violet', title: 'title:chill' },
  }),
];

/**
 * Names must match exactly, including case. A misspelt author stops the caller with an error
 * instead of passing on an undefined person.
 */
export const getSimulatedMember = (name: string): Person => {
  const member = SIMULATED_MEMBERS.find((member) => member.name === name);
  if (!member) throw new Error(`Nobody in the community is called ${name}`);
  return member;
};
