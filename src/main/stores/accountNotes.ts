import { entryOf, type Fields, fieldsOf, textOf } from '../../shared/fields.ts';
import type { SettingKey } from '../../shared/records/launcher.ts';
import { type Known, printsOf } from './accountRules.ts';
import { entriesOf } from './settingEntries.ts';

/**
 * A file may hold the settings of several accounts, each with what is known of that account's own copy: so whatever ends
 * the launcher, the two fit together. In memory the entries of each have names of their own, "#account/<user id>/<id>",
 * since another launcher may be changing another account's. On the disk, those of the account that has signed in last
 * stand under their plain ids, as in a file that knows of no accounts.
 */
const OWNER = '#account';
const knownId = (userId: string) => `${OWNER}/${userId}`;
const prefixOf = (userId: string) => `${knownId(userId)}/`;

/** The account that has signed in last. Null before any has, and in files that the account has no copy of. */
export const ownerOf = (stored: Fields) => textOf(fieldsOf(entryOf(stored, OWNER)).owner);

const isPlain = (id: string) => id !== OWNER && !id.startsWith(`${OWNER}/`);

const rename = (stored: Fields, toName: (id: string) => string): Fields =>
  Object.fromEntries(Object.entries(stored).map(([id, value]) => [toName(id), value]));

/** A plain id stands for whoever has signed in last. */
export const nameOf = (stored: Fields, id: string): string => (isPlain(id) ? idFor(stored, null, id) : id);

/** As memory has them. */
export const fromDisk = (found: Fields): Fields =>
  ownerOf(found) === null ? found : rename(found, (id) => nameOf(found, id));

export function toDisk(stored: Fields): Fields {
  const owner = ownerOf(stored);
  if (owner === null) return stored;
  const prefix = prefixOf(owner);
  return rename(stored, (id) => {
    const plain = id.startsWith(prefix) ? id.slice(prefix.length) : id;
    return isPlain(plain) ? plain : id;
  });
}

/** Where an entry of an account lies; null stands for whoever has signed in last. */
export function idFor(stored: Fields, userId: string | null, id: string): string {
  const owner = ownerOf(stored);
  return owner === null ? id : prefixOf(userId ?? owner) + id;
}

/** A content is replaced at every change, never changed in place. */
const documents = new WeakMap<Fields, Map<string | null, Fields>>();

/** The settings of one account alone, as every other copy of them looks. */
export function documentFor(stored: Fields, userId: string | null): Fields {
  const known = documents.get(stored) ?? new Map<string | null, Fields>();
  documents.set(stored, known);
  const document = known.get(userId) ?? readDocument(stored, userId);
  known.set(userId, document);
  return document;
}

function readDocument(stored: Fields, userId: string | null): Fields {
  if (ownerOf(stored) === null) return stored;
  const prefix = idFor(stored, userId, '');
  return Object.fromEntries(
    Object.entries(stored).flatMap(([id, value]) =>
      id.startsWith(prefix) ? [[id.slice(prefix.length), value]] : [],
    ),
  );
}

/** The same with other settings in their place. */
export function withDocumentFor(stored: Fields, userId: string | null, document: Fields): Fields {
  if (ownerOf(stored) === null) return document;
  const prefix = idFor(stored, userId, '');
  return {
    ...Object.fromEntries(Object.entries(stored).filter(([id]) => !id.startsWith(prefix))),
    ...rename(document, (id) => prefix + id),
  };
}

const textsOf = (raw: unknown) =>
  Object.fromEntries(
    Object.entries(fieldsOf(raw)).flatMap(([path, print]) =>
      typeof print === 'string' ? [[path, print]] : [],
    ),
  );

const readTime = (raw: unknown) => (typeof raw === 'string' && !Number.isNaN(Date.parse(raw)) ? raw : null);

function readKnown(raw: unknown): Known {
  const { at, common, sent, changed } = fieldsOf(raw);
  return {
    at: readTime(at),
    common: textsOf(common),
    sent: Object.fromEntries(
      Object.entries(fieldsOf(sent)).map(([path, prints]) => [
        path,
        Array.isArray(prints) ? prints.filter((print) => typeof print === 'string') : [],
      ]),
    ),
    changed: Object.fromEntries(
      Object.entries(fieldsOf(changed)).map(([path, change]) => {
        const { print, at: changedAt } = fieldsOf(change);
        return [path, { print: typeof print === 'string' ? print : '', at: readTime(changedAt) }];
      }),
    ),
  };
}

export const knownFor = (stored: Fields, userId: string): Known =>
  readKnown(entryOf(stored, knownId(userId)));

export const withKnownFor = (stored: Fields, userId: string, known: Known): Fields => ({
  ...stored,
  [knownId(userId)]: known,
});

/** As if the account had the very same: then whatever it has in its place counts as newer. */
const sameAs = (key: SettingKey, document: Fields): Known => ({
  at: null,
  common: printsOf(entriesOf(key, document)),
  sent: {},
  changed: {},
});

/** For a file that knows of no accounts yet: it is the owner's, with what pages have kept of it by themselves. */
export function adopt(key: SettingKey, stored: Fields, owner: string, prefs: Fields): Fields {
  if (ownerOf(stored) !== null) return stored;
  const document = { ...prefs, ...stored };
  const owned = withDocumentFor({ [OWNER]: { owner } }, owner, document);
  return withKnownFor(owned, owner, sameAs(key, document));
}

/** The account signs in. One that has never been here begins afresh. */
export function welcome(key: SettingKey, stored: Fields, userId: string, fresh: Fields = {}): Fields {
  const next = ownerOf(stored) === userId ? stored : { ...stored, [OWNER]: { owner: userId } };
  if (Object.hasOwn(next, knownId(userId))) return next;
  return withKnownFor(withDocumentFor(next, userId, fresh), userId, sameAs(key, fresh));
}
