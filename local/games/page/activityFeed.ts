/** How long an entry is shown, in ms. */
const VISIBLE_MS = 4_500;
/**
 * Limits both the entries in the list and the activities that wait for the next frame.
 */
const MAX_ACTIVITIES = 4;

export interface ActivityFeed {
  /**
   * Shows an entry. If the viewer has just done the same, and `repeatCount` is set, the last entry's count
   * rises instead.
   */
  add(activity: Activity): void;
}

interface Activity {
  viewerName: string;
  pictureUrl: string;
  text: string;
  /**
   * Without a count, an activity is never added to an earlier one, even if viewer and text are the
   * same.
   */
  repeatCount?: number;
}

/**
 * A list of what viewers have just done. The newest entry is last. The list is updated once a frame, because
 * viewers may send hundreds of gifts a second.
 */
export function createActivityFeed(list: HTMLElement): ActivityFeed {
  // Only the newest entry can still be counted up. This stays set after the entry has left the
  // list, so its element has to be checked before use.
  let lastEntry: {
    key: string;
    repeatCount: number;
    textElement: HTMLElement;
    restartTimeout(): void;
  } | null = null;
  let pendingActivities: Activity[] = [];

  function showActivity({ viewerName, pictureUrl, text, repeatCount }: Activity) {
    const key = `${viewerName}|${text}`;
    // An entry that was removed or is fading out can't be used again: the count would rise where
    // nobody sees it. A new entry is made instead.
    if (
      lastEntry?.key === key &&
      repeatCount !== undefined &&
      lastEntry.textElement.isConnected &&
      !lastEntry.textElement.closest('.leaving')
    ) {
      // An entry at 3 that receives 2 more shows `× 5` and stays for the full time again.
      lastEntry.repeatCount += repeatCount;
      lastEntry.textElement.textContent = `${text} × ${lastEntry.repeatCount}`;
      lastEntry.restartTimeout();
      return;
    }
    const listItem = document.createElement('li');
    const initial = document.createElement('i');
    // Reading a whole code point keeps an emoji at the start of a name intact. A single UTF-16
    // unit could be half of it.
    initial.textContent = String.fromCodePoint(viewerName.codePointAt(0) ?? 0x2665).toUpperCase();
    if (pictureUrl) {
      const image = document.createElement('img');
      // If the picture can't be loaded, the viewer's initial takes its place.
      image.addEventListener('error', () => image.replaceWith(initial));
      image.src = pictureUrl;
      listItem.append(image);
    } else listItem.append(initial);
    const textBlock = document.createElement('div');
    const textElement = Object.assign(document.createElement('span'), {
      textContent: repeatCount && repeatCount > 1 ? `${text} × ${repeatCount}` : text,
    });
    textBlock.append(
      Object.assign(document.createElement('b'), { textContent: viewerName || 'Somebody' }),
      textElement,
    );
    listItem.append(textBlock);
    list.append(listItem);
    while (list.childElementCount > MAX_ACTIVITIES) list.firstElementChild?.remove();
    let removalTimeout: ReturnType<typeof setTimeout> | undefined;
    const restartTimeout = () => {
      clearTimeout(removalTimeout);
      removalTimeout = setTimeout(() => {
        listItem.classList.add('leaving');
        // The class has to start a CSS transition, because the entry is removed only when one
        // ends.
        listItem.addEventListener('transitionend', () => listItem.remove());
      }, VISIBLE_MS);
    };
    restartTimeout();
    lastEntry = { key, repeatCount: repeatCount ?? 1, textElement, restartTimeout };
  }

  return {
    add(activity) {
      // Only the first activity after a flush requests a frame. Later ones join the queue, so one
      // callback shows them all.
      if (pendingActivities.length === 0) {
        requestAnimationFrame(() => {
          const activities = pendingActivities;
          pendingActivities = [];
          activities.forEach(showActivity);
        });
      }
      // Only neighbours are merged: the gifts A, A, B, A become A × 2, B, A. If nothing can be
      // merged, the last three activities are kept and the new one is added.
      const previous = pendingActivities.at(-1);
      if (
        previous?.repeatCount !== undefined &&
        activity.repeatCount !== undefined &&
        isSame(previous, activity)
      ) {
        pendingActivities[pendingActivities.length - 1] = {
          ...activity,
          repeatCount: previous.repeatCount + activity.repeatCount,
        };
      } else pendingActivities = [...pendingActivities.slice(1 - MAX_ACTIVITIES), activity];
    },
  };
}

const isSame = (a: Activity, b: Activity) => a.viewerName === b.viewerName && a.text === b.text;
