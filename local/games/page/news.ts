const SHOWN_MS = 4_500;
const MOST = 4;

export interface News {
  /** `times`: for what may be repeated, and is then told once with its count. */
  tell(item: { who: string; picture: string; text: string; times?: number }): void;
}

/** Who did what, newest last. */
export function createNews(list: HTMLElement): News {
  let last: { key: string; times: number; words: HTMLElement; stay(): void } | null = null;
  return {
    tell({ who, picture, text, times }) {
      const key = `${who}|${text}`;
      if (
        last?.key === key &&
        times !== undefined &&
        last.words.isConnected &&
        !last.words.closest('.leaving')
      ) {
        last.times += times;
        last.words.textContent = `${text} × ${last.times}`;
        last.stay();
        return;
      }
      const item = document.createElement('li');
      const initial = document.createElement('i');
      initial.textContent = String.fromCodePoint(who.codePointAt(0) ?? 0x2665).toUpperCase();
      if (picture) {
        const image = document.createElement('img');
        image.addEventListener('error', () => image.replaceWith(initial));
        image.src = picture;
        item.append(image);
      } else item.append(initial);
      const words = document.createElement('div');
      const line = Object.assign(document.createElement('span'), {
        textContent: times && times > 1 ? `${text} × ${times}` : text,
      });
      words.append(Object.assign(document.createElement('b'), { textContent: who || 'Somebody' }), line);
      item.append(words);
      list.append(item);
      while (list.childElementCount > MOST) list.firstElementChild?.remove();
      let leaving: ReturnType<typeof setTimeout> | undefined;
      const stay = () => {
        clearTimeout(leaving);
        leaving = setTimeout(() => {
          item.classList.add('leaving');
          item.addEventListener('transitionend', () => item.remove());
        }, SHOWN_MS);
      };
      stay();
      last = { key, times: times ?? 1, words: line, stay };
    },
  };
}
