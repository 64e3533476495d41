import type { SceneElement } from '../../../../../shared/records/studio.ts';

type Elements = readonly SceneElement[];

const findById = (elements: Elements, id: string) => elements.find((element) => element.id === id);

/**
 * Applies the changes that Studio hasn't saved yet, such as an unfinished drag, to a scene that was changed
 * elsewhere, for instance on another computer (a three-way merge). Changes that both computers have saved
 * aren't merged: `syncRules.ts` then chooses one of the two scenes.
 * - `remoteElements`: the scene that was changed elsewhere
 * - `baseElements`: the scene as Studio had last loaded or saved it
 * - `localElements`: `baseElements` with the unsaved changes
 *
 * Example: the base is `a b c`. In Studio, c has been moved to the bottom (`c a b`). On the other computer, x
 * was added (`a b x c`). The result is `c a b x`.
 */
export function mergeSceneVersions(
  remoteElements: Elements,
  baseElements: Elements,
  localElements: Elements,
): Elements {
  if (localElements === baseElements) return remoteElements;
  const mergedElements = remoteElements.flatMap((element) => {
    const [baseElement, localElement] = [
      findById(baseElements, element.id),
      findById(localElements, element.id),
    ];
    if (baseElement && !localElement) return [];
    const changedFields = Object.entries(localElement ?? {}).filter(
      ([field, value]) => value !== baseElement?.[field as keyof SceneElement],
    );
    return [{ ...element, ...Object.fromEntries(changedFields) }];
  });
  const addedElements = localElements.filter(
    ({ id }) => !findById(baseElements, id) && !findById(remoteElements, id),
  );
  return applyLocalOrder([...mergedElements, ...addedElements], baseElements, localElements);
}

/**
 * If the streamer has changed the order of the elements on this computer, returns them in this new order. An
 * element that was added on another computer keeps its neighbour: it stays directly above the element that
 * lies below it on the other computer.
 */
function applyLocalOrder(elements: Elements, baseElements: Elements, localElements: Elements): Elements {
  const previousOrder = [
    ...baseElements.filter(({ id }) => findById(localElements, id)),
    ...localElements.filter(({ id }) => !findById(baseElements, id)),
  ];
  if (previousOrder.every(({ id }, index) => id === localElements[index]?.id)) return elements;
  const ordered = localElements.flatMap(({ id }) => findById(elements, id) ?? []);
  for (const [index, element] of elements.entries()) {
    if (findById(localElements, element.id)) continue;
    const elementBelow = elements[index - 1];
    ordered.splice(elementBelow ? ordered.indexOf(elementBelow) + 1 : 0, 0, element);
  }
  return ordered;
}
