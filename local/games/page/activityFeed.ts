/** How long an entry is shown, in ms. */
const VISIBLE_MS = 4_500;
const MAX_ACTIVITIES = 4;

export interface ActivityFeed {
  /**
   * Shows an entry. If the viewer has just done the same, and `times` is set, the last entry's count rises
   * instead.
   */
  add(activity: Activity): void;
}

interface Activity {
  viewer: string;
  picture: string;
  text: string;
  times?: number;
}

/**
 * A list of what viewers have just done. The newest entry is last. The list is updated once a frame, because
 * viewers may send hundreds of gifts a second.
 */
export function createActivityFeed(list: HTMLElement): ActivityFeed {
  let lastShown: { key: string; times: number; textElement: HTMLElement; restartTimeout(): void } | null =
    null;
  let pendingActivities: Activity[] = [];

  function showActivity({ viewer, picture, text, times }: Activity) {
    const key = `${viewer}|${text}`;
    if (
      lastShown?.key === key &&
      times !== undefined &&
      lastShown.textElement.isConnected &&
      !lastShown.textElement.closest('.leaving')
    ) {
      lastShown.times += times;
      lastShown.textElement.textContent = `${text} × ${lastShown.times}`;
      lastShown.restartTimeout();
      return;
    }
    const listItem = document.createElement('li');
    const initial = document.createElement('i');
    initial.textContent = String.fromCodePoint(viewer.codePointAt(0) ?? 0x2665).toUpperCase();
    if (picture) {
      const image = document.createElement('img');
      image.addEventListener('error', () => image.replaceWith(initial));
      image.src = picture;
      listItem.append(image);
    } else listItem.append(initial);
    const textBlock = document.createElement('div');
    const textElement = Object.assign(document.createElement('span'), {
      textContent: times && times > 1 ? `${text} × ${times}` : text,
    });
    textBlock.append(
      Object.assign(document.createElement('b'), { textContent: viewer || 'Somebody' }),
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
        listItem.addEventListener('transitionend', () => listItem.remove());
      }, VISIBLE_MS);
    };
    restartTimeout();
    lastShown = { key, times: times ?? 1, textElement, restartTimeout };
  }

  return {
    add(activity) {
      if (pendingActivities.length === 0) {
        requestAnimationFrame(() => {
          const activities = pendingActivities;
          pendingActivities = [];
          activities.forEach(showActivity);
        });
      }
      const previous = pendingActivities.at(-1);
      if (previous?.times !== undefined && activity.times !== undefined && isSame(previous, activity)) {
        pendingActivities[pendingActivities.length - 1] = {
          ...activity,
          times: previous.times + activity.times,
        };
      } else pendingActivities = [...pendingActivities.slice(1 - MAX_ACTIVITIES), activity];
    },
  };
}

const isSame = (a: Activity, b: Activity) => a.viewer === b.viewer && a.text === b.text;
