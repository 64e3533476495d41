const SHOWN_MS = 4_500;
const MOST = 4;

export interface News {
  tell(item: { who: string; picture: string; text: string }): void;
}

/** Who did what, newest last. */
export function createNews(list: HTMLElement): News {
  return {
    tell({ who, picture, text }) {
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
      words.append(
        Object.assign(document.createElement('b'), { textContent: who || 'Somebody' }),
        Object.assign(document.createElement('span'), { textContent: text }),
      );
      item.append(words);
      list.append(item);
      while (list.childElementCount > MOST) list.firstElementChild?.remove();
      setTimeout(() => item.classList.add('leaving'), SHOWN_MS);
      setTimeout(() => item.remove(), SHOWN_MS + 400);
    },
  };
}
