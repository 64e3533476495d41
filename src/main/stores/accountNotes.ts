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

const readTime = (raw: unknown) => (typeof raw === 'string' && !Number.isNaN(Date.parse(raw)) ? raw : null);

function readKnown(raw: unknown): Known {
  const { at, common, sent, stamp } = fieldsOf(raw);
  return {
    at: readTime(at),
    common: textsOf(common),
    sent: Object.fromEntries(
      Object.entries(fieldsOf(sent)).map(([path, prints]) => [
        path,
        Array.isArray(prints) ? prints.filter((print) => typeof print === 'string') : [],
      ]),
    ),
    ...(typeof stamp === 'string' && { stamp }),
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
  { owner, stamp, prefs }: { owner: string | null; stamp: unknown; prefs: Fields },
): Fields {
  if (ownerOf(stored) !== null) return stored;
  const document = { ...prefs, ...documentOf(stored) };
  const at = readTime(stamp);
  const known = { ...sameAs(key, document), ...(at !== null && { stamp: at }) };
  return withNotes(withDocument(stored, document), {
    owner,
    known: owner === null ? known : { ...known, at },
  });
}

/** Lays the former account's settings aside, and brings back those of the one that signs in. */
export function changeOwner(
  key: SettingKey,
  stored: Fields,
  userId: string,
  /** What an account begins with that has never been here. */
  fresh: Fields = {},
): Fields {
  const { owner, known: former } = notesOf(stored);
  const document = documentOf(stored);
  if (owner === userId) return stored;
  // What was set before anybody had signed in belongs to the first who does.
  if (owner === null) return withNotes(stored, { owner: userId, known: former });
  const back = entryOf(stored, LAID_ASIDE + userId);
  const isBack = isRecord(back);
  return withNotes(
    {
      ...(isBack ? fieldsOf(back.document) : fresh),
      ...pick(stored, (id) => id.startsWith(LAID_ASIDE) && id !== LAID_ASIDE + userId),
      [LAID_ASIDE + owner]: { document, known: former },
    },
    { owner: userId, known: isBack ? readKnown(back.known) : sameAs(key, fresh) },
  );
}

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
