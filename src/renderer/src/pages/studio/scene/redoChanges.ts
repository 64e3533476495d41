import type { SceneElement } from '../../../../../shared/records/studio.ts';

type Elements = readonly SceneElement[];

const find = (elements: Elements, id: string) => elements.find((element) => element.id === id);

/** Does to another version of a scene what has made `now` of `before`. What it lacks can't be changed there any more. */
export function redoChanges(other: Elements, before: Elements, now: Elements): Elements {
  if (now === before) return other;
  const redone = other.flatMap((element) => {
    const [old, next] = [find(before, element.id), find(now, element.id)];
    if (old && !next) return [];
    const changed = Object.entries(next ?? {}).filter(
      ([field, value]) => value !== old?.[field as keyof SceneElement],
    );
    return [{ ...element, ...Object.fromEntries(changed) }];
  });
  const added = now.filter(({ id }) => !find(before, id) && !find(other, id));
  return [...redone, ...added];
}
