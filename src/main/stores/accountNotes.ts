import { entryOf, type Fields, fieldsOf, isRecord, textOf } from '../../shared/fields.ts';
import type { SettingKey } from '../../shared/records/launcher.ts';
import { type Known, printsOf } from './accountRules.ts';
import { entriesOf } from './settingEntries.ts';

/**
 * Whose settings a file holds, and what is known of that account's copy. It is an entry of the file itself: so
 * whatever ends the launcher, the two fit together. Settings of accounts that were here before lie under
 * "#account/<user id>".
 */
const NOTES = '#account';
const LAID_ASIDE = `${NOTES}/`;

export interface Notes {
  /** Null before anybody has signed in. */
  owner: string | null;
  known: Known;
}

const isNote = (id: string) => id === NOTES || id.startsWith(LAID_ASIDE);

const pick = (stored: Fields, isWanted: (id: string) => boolean): Fields =>
  Object.fromEntries(Object.entries(stored).filter(([id]) => isWanted(id)));

/** The settings alone, as every other copy of them looks. */
export const documentOf = (stored: Fields): Fields => pick(stored, (id) => !isNote(id));

/** The settings replaced, and all that lies beside them kept. */
export const withDocument = (stored: Fields, document: Fields): Fields => ({
  ...documentOf(document),
  ...pick(stored, isNote),
});

const textsOf = (raw: unknown) =>
  Object.fromEntries(
    Object.entries(fieldsOf(raw)).flatMap(([path, print]) =>
      typeof print === 'string' ? [[path, print]] : [],
    ),
  );

function readKnown(raw: unknown): Known {
  const { at, common, sent } = fieldsOf(raw);
  return {
    at: typeof at === 'string' && !Number.isNaN(Date.parse(at)) ? at : null,
    common: common === null ? null : textsOf(common),
    sent: Object.fromEntries(
      Object.entries(fieldsOf(sent)).map(([path, prints]) => [
        path,
        Array.isArray(prints) ? prints.filter((print) => typeof print === 'string') : [],
      ]),
    ),
  };
}

export const ownerOf = (stored: Fields) => textOf(fieldsOf(entryOf(stored, NOTES)).owner);

export const notesOf = (stored: Fields): Notes => ({
  owner: ownerOf(stored),
  known: readKnown(entryOf(stored, NOTES)),
});

export const withNotes = (stored: Fields, { owner, known }: Notes): Fields => ({
  ...stored,
  [NOTES]: { owner, ...known },
});

/** As if the account had the very same: then whatever it has in its place counts as newer. */
const sameAs = (key: SettingKey, document: Fields): Known => ({
  at: null,
  common: printsOf(entriesOf(key, document)),
  sent: {},
});

/** For a file that names no account yet: the owner's, and what pages have kept of it by themselves. */
export function adopt(
  key: SettingKey,
  stored: Fields,
  { owner, at, prefs }: { owner: string | null; at: string | null; prefs: Fields },
): Fields {
  if (ownerOf(stored) !== null) return stored;
  const document = { ...prefs, ...documentOf(stored) };
  if (owner === null) return withDocument(stored, document);
  const known = at === null ? sameAs(key, document) : { at, common: null, sent: {} };
  return withNotes(withDocument(stored, document), { owner, known });
}

export interface Newcomer {
  userId: string;
  /** What an account begins with that has never been here. */
  fresh?: Fields;
  /** Settings of the computer rather than the account, until the account says otherwise. */
  staying?: readonly string[];
}

/** Lays the former account's settings aside, and brings back those of the one that signs in. */
export function changeOwner(
  key: SettingKey,
  stored: Fields,
  { userId, fresh = {}, staying = [] }: Newcomer,
): Fields {
  const { owner, known: former } = notesOf(stored);
  const document = documentOf(stored);
  if (owner === userId) return stored;
  // What was set before anybody had signed in belongs to the first who does.
  if (owner === null) return withNotes(stored, { owner: userId, known: sameAs(key, document) });
  const back = entryOf(stored, LAID_ASIDE + userId);
  const kept = pick(document, (id) => staying.includes(id));
  const begun = { ...(isRecord(back) ? fieldsOf(back.document) : fresh), ...kept };
  const known = isRecord(back) ? readKnown(back.known) : sameAs(key, begun);
  return withNotes(
    {
      ...begun,
      ...pick(stored, (id) => id.startsWith(LAID_ASIDE) && id !== LAID_ASIDE + userId),
      [LAID_ASIDE + owner]: { document, known: former },
    },
    { owner: userId, known: staying.length > 0 ? withStaying(known, sameAs(key, kept)) : known },
  );
}

/** What stays is no change of the account that comes: its own row is read once more, and holds. */
const withStaying = ({ common, sent }: Known, kept: Known): Known => ({
  at: null,
  common: { ...common, ...kept.common },
  sent,
});

/** Nobody stands for whoever is here. */
export const isPresent = (stored: Fields, owner: string | null): owner is null =>
  owner === null || ownerOf(stored) === owner;

/** The settings of an account, whether it is the present one or not. */
export const documentFor = (stored: Fields, owner: string | null): Fields =>
  isPresent(stored, owner) ? stored : fieldsOf(fieldsOf(entryOf(stored, LAID_ASIDE + owner)).document);

/** Changes an entry of an account that is no longer the present one. */
export function changeAside(stored: Fields, owner: string, id: string, value: unknown): Fields {
  const aside = fieldsOf(entryOf(stored, LAID_ASIDE + owner));
  return {
    ...stored,
    [LAID_ASIDE + owner]: { ...aside, document: { ...fieldsOf(aside.document), [id]: value } },
  };
}
